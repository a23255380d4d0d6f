/*
 * Shows one tile for each picture in the setup form. Choosing a file hands it to `choosePicture`,
 * while removing one only empties its field through `change`.
 */
import { ImagePlus, Signature } from "lucide-react";
import { useT } from "@/language/useT";
import { PictureTile } from "../parts/PictureTile";
import type { Picture, Setup } from "./setup";

/** The logo and the signature that print on bills. */
export function BrandStep({ form, converting, unreadable, change, choosePicture }: Setup) {
  const t = useT();
  // `converting` and `unreadable` each name a picture, so a busy or failed logo leaves the
  // signature's tile unaffected.
  const tile = (picture: Picture) => ({
    image: form[picture],
    chooseText: t(form[picture] ? "ob_change" : "ob_upload"),
    removeText: t("ob_remove"),
    busy: converting === picture,
    error: unreadable === picture && t("ed_image_failed"),
    onChoose: (file: File) => void choosePicture(picture, file),
    // An empty text stands for no picture, which also turns the button back to "ob_upload".
    onRemove: () => change({ [picture]: "" }),
  });
  return (
    <div className="grid grid-cols-2 gap-3">
      <PictureTile caption={t("ob_logo")} icon={<ImagePlus />} {...tile("logo")} />
      <PictureTile caption={t("ob_sign")} icon={<Signature />} {...tile("signature")} />
    </div>
  );
}
