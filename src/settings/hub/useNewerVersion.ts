import { useEffect, useState } from "react";
import { platform } from "@/store/useBiz";

/** A version of the installed app that is newer than this one; empty until one is found. */
export function useNewerVersion(): string {
  const [newer, setNewer] = useState("");
  useEffect(() => {
    const look = async () => {
      const { cmpVer, fetchLatest, installedVer } = await import("../shared/updateManifest");
      const installed = installedVer(platform);
      if (!installed) return;
      const { tag } = await fetchLatest(platform.network);
      if (cmpVer(installed, tag) < 0) setNewer(tag);
    };
    // Nobody asked for it, so nobody needs to hear that it failed.
    look().catch(() => undefined);
  }, []);
  return newer;
}
