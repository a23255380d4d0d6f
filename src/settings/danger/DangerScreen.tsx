import { Lock, Trash2, TriangleAlert } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { takeFocus } from "@/kit/takeFocus";
import { UnsavedNote, unsavedWork, useLeave } from "@/kit/Unsaved";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { SectionShell } from "../shared/SectionShell";
import { SettingCard } from "../shared/SettingCard";
import { UnsentNote } from "../shared/UnsentNote";

/** The page /settings/danger: locking at once, and erasing the device. */
export function DangerScreen() {
  const t = useT();
  const [isAsking, setAsking] = useState(false);
  const businesses = useBiz((state) => state.businesses);
  const { lock, factoryReset } = useBiz.getState();
  const [leave, question] = useLeave();

  return (
    <SectionShell tone="danger" title={t("st_danger_zone")} sub={t("st_danger_sub")}>
      <SettingCard icon={<TriangleAlert />} title={t("st_lock_now")} sub={t("st_lock_now_sub")}>
        <Btn tone="ghost" className="sm:justify-self-start" icon={<Lock />} onClick={() => leave(lock, unsavedWork())}>
          {t("st_lock_now")}
        </Btn>
        {question}
      </SettingCard>
      <SettingCard icon={<Trash2 />} isDangerous title={t("st_erase_all")} sub={t("st_erase_sub")}>
        {isAsking ? (
          // The question takes the place of the button, so that the second half of a double click erases nothing.
          <div className="flex flex-wrap items-center gap-2">
            <b className="neg flex min-h-(--control) basis-full items-center wrap-anywhere" role="alert">
              {businesses.length > 1 && `All of these are erased: ${businesses.map(({ name }) => name).join(", ")}. `}
              {t("st_erase_confirm")}
            </b>
            <UnsavedNote />
            <UnsentNote />
            <Btn tone="danger" onClick={() => factoryReset()}>
              Yes, erase
            </Btn>
            <Btn tone="ghost" ref={takeFocus} onClick={() => setAsking(false)}>
              {t("cancel")}
            </Btn>
          </div>
        ) : (
          <Btn tone="danger" className="sm:justify-self-start" icon={<Trash2 />} onClick={() => setAsking(true)}>
            {t("st_erase_all")}
          </Btn>
        )}
      </SettingCard>
    </SectionShell>
  );
}
