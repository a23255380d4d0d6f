import { Camera, Trash2 } from "lucide-react";
import { type ChangeEvent, useId } from "react";
import { Btn } from "@/kit/Btn";
import { FormField } from "@/kit/Field";
import { useT } from "@/language/useT";
import { platform } from "@/store/useBiz";
import { ProductThumb } from "@/kit/ProductThumb";

const LONGEST_SIDE = 320;

interface PhotoFieldProps {
  image: string | undefined;
  onChange: (image: string | undefined) => void;
  onFail: () => void;
  /** A large photo takes a moment, and would be lost if the item were saved in it. */
  onReading: (isReading: boolean) => void;
}

/** The photo of an item, shrunk before it is kept. */
export function PhotoField({ image, onChange, onFail, onReading }: PhotoFieldProps) {
  const t = useT();
  const id = useId();
  const choose = async ({ target }: ChangeEvent<HTMLInputElement>) => {
    const file = target.files?.[0];
    // The same file can be chosen again.
    target.value = "";
    if (!file) return;
    onReading(true);
    try {
      onChange(await platform.images.compressPhoto(file, LONGEST_SIDE));
    } catch {
      onFail();
    }
    onReading(false);
  };

  return (
    <FormField
      label={t("st_photo")}
      className="span-half"
      hint="Helps you recognise the item at a glance. Shrunk automatically so it does not slow the app."
    >
      <div className="flex items-center gap-2">
        {image ? (
          <ProductThumb src={image} className="size-14 rounded-lg" iconSize={22} />
        ) : (
          <span className="item-photo" aria-hidden="true">
            <Camera />
          </span>
        )}
        <label className="btn btn-ghost" htmlFor={id}>
          {t(image ? "ed_change_photo" : "ed_add_photo")}
          <input
            id={id}
            type="file"
            accept="image/*"
            className="sr"
            aria-label={t(image ? "ed_change_photo" : "ed_add_photo")}
            onChange={(event) => void choose(event)}
          />
        </label>
        {image && (
          <Btn tone="icon" aria-label={t("ed_remove_photo")} onClick={() => onChange(undefined)}>
            <Trash2 />
          </Btn>
        )}
      </div>
    </FormField>
  );
}
