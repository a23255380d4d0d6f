import { Camera, Upload, Users } from "lucide-react";
import { type ChangeEvent, useRef } from "react";
import { firstLetter } from "@/base/letters";
import { Btn } from "@/kit/Btn";
import { toast } from "@/kit/Toaster";
import type { Drafting } from "@/kit/useDraft";
import { platform } from "@/store/useBiz";
import { useStaffT } from "../language/useStaffT";
import type { StaffDraft } from "./staffDraft";

interface PhotoPickerProps extends Drafting<StaffDraft> {
  /** A large photo takes a moment, and would be lost if the form were saved in it. */
  onReading: (isReading: boolean) => void;
}

/** The member's photo, made small enough to travel in every save. */
export function PhotoPicker({ draft: { name, photo }, change, onReading }: PhotoPickerProps) {
  const t = useStaffT();
  const input = useRef<HTMLInputElement>(null);
  const pick = () => input.current?.click();
  const take = async ({ target }: ChangeEvent<HTMLInputElement>) => {
    const file = target.files?.[0];
    // The same file can be chosen again.
    target.value = "";
    if (!file) return;
    onReading(true);
    try {
      change({ photo: await platform.images.compressPhoto(file), avatar: "" });
    } catch {
      toast(t("err_photo"), "err");
    }
    onReading(false);
  };

  return (
    <div className="flex items-center gap-4">
      <button
        type="button"
        aria-label={t("upload_photo")}
        onClick={pick}
        className="avatar group relative size-18 overflow-hidden rounded-lg text-2xl"
      >
        {photo ? (
          <img src={photo} alt="" className="size-18 object-cover" />
        ) : (
          firstLetter(name).toUpperCase() || <Users />
        )}
        <span className="absolute inset-0 hidden place-items-center bg-accent-soft group-hover:grid">
          <Camera />
        </span>
      </button>
      <div className="min-w-0">
        <b className="font-semibold">{t("photo")}</b>
        <p className="small">{t("photo_hint")}</p>
        <div className="-ms-2 flex gap-1">
          <Btn tone="quiet" icon={<Upload />} onClick={pick}>
            {t(photo ? "change" : "upload_photo")}
          </Btn>
          {photo && (
            <Btn tone="quiet" onClick={() => change({ photo: "" })}>
              {t("remove")}
            </Btn>
          )}
        </div>
      </div>
      <input ref={input} type="file" accept="image/*" hidden onChange={(event) => void take(event)} />
    </div>
  );
}
