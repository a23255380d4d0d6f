import { useEffect, useState } from "react";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";

/** Says what it is for before a browser asks whether the books may stay. Other browsers decide without a question. */
export function KeepDataBanner() {
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  useEffect(() => void platform.page.asksToKeepData().then(setOpen), []);
  if (!isOpen) return null;

  const allow = () => {
    setOpen(false);
    void useBiz.getState().ensurePersistent();
  };
  return (
    <output className="banner flex-wrap">
      <p className="basis-56 max-sm:basis-full">{t("sh_keep_data")}</p>
      <button type="button" onClick={allow}>
        {t("ai_allow")}
      </button>
      <button type="button" onClick={() => setOpen(false)}>
        {t("shell_later")}
      </button>
    </output>
  );
}
