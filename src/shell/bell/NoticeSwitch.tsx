import { useEffect, useState } from "react";
import { InfoNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import type { NoticeState } from "@/platform/device";
import { platform } from "@/store/useBiz";

/** Says that notices are off, and asks for them at one press. */
export function NoticeSwitch() {
  const t = useT();
  const [state, setState] = useState<NoticeState>("on");
  const look = () => void platform.notifications.state().then(setState);
  useEffect(look, []);
  if (state === "on" || state === "none") return null;

  return (
    <InfoNote className="m-2">
      {t(state === "off" ? "sh_notices_off" : "sh_notices_blocked")}
      {state === "off" && (
        <button type="button" onClick={() => void platform.notifications.ensureNotifPermission().then(look)}>
          {t("sh_notices_on")}
        </button>
      )}
    </InfoNote>
  );
}
