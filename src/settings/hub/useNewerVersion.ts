import { useEffect, useState } from "react";
import { cmpVer } from "../shared/versions";

/** A version of the installed app that is newer than this one; empty until one is found. */
export function useNewerVersion(): string {
  const [newer, setNewer] = useState("");
  useEffect(() => {
    const look = async () => {
      const { updater } = await import("../shared/updater");
      const installed = updater.installedVer();
      if (!installed) return;
      const { tag } = await updater.fetchLatest();
      if (cmpVer(installed, tag) < 0) setNewer(tag);
    };
    // Nobody asked for it, so nobody needs to hear that it failed.
    look().catch(() => undefined);
  }, []);
  return newer;
}
