import { useState } from "react";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";

/** Offers the copy in the owner's bucket that is newer than the open business. */
export function CloudBackupBanner() {
  const t = useT();
  const pending = useBiz((state) => (state.cloudPending?.bizId === state.activeBizId ? state.cloudPending : null));
  const [isLoading, setLoading] = useState(false);
  if (!pending) return null;
  const { conflict } = pending;
  const { loadCloud, keepMine, dismissCloud } = useBiz.getState();

  async function load() {
    if (!platform.page.confirm(t(conflict ? "shell_overwrite" : "shell_load_confirm"))) return;
    setLoading(true);
    if (await loadCloud()) return platform.page.reload();
    setLoading(false);
    platform.page.alert(t("shell_load_fail"));
  }

  const label = conflict ? t("shell_keep_cloud") : "Load backup";
  return (
    <output className="banner flex-wrap">
      <p className="basis-56 max-sm:basis-full">{t(conflict ? "shell_cloud_conflict" : "shell_cloud_found")}</p>
      <button type="button" disabled={isLoading} onClick={() => void load()}>
        {isLoading ? "…" : label}
      </button>
      {conflict && (
        <button type="button" disabled={isLoading} onClick={() => void keepMine()}>
          {t("shell_keep_phone")}
        </button>
      )}
      <button type="button" disabled={isLoading} onClick={dismissCloud}>
        {t("shell_later")}
      </button>
    </output>
  );
}
