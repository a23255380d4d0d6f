import { Signature } from "lucide-react";
import { type ChangeEvent, useState } from "react";
import { Btn } from "@/kit/Btn";
import { FormGrid } from "@/kit/Form";
import { toast } from "@/kit/Toaster";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { SettingCard } from "../shared/SettingCard";
import { profileWriter } from "./profileWriter";

/** The pictures of the business, each with the longest side it is kept at. */
const PICTURES = [
  {
    field: "logo",
    size: 512,
    title: "ob_logo",
    sub: "Shown at the top of invoices (PNG keeps transparency).",
  },
  {
    field: "signatureImage",
    size: 640,
    title: "Authorised signature",
    sub: "Your scanned sign, above the signature line.",
  },
] as const;

type Picture = (typeof PICTURES)[number];

/** The logo and the signature on the bills. */
export function PicturesCard() {
  const t = useT();
  const [reading, setReading] = useState<Picture["field"] | null>(null);

  const choose = async ({ field, size }: Picture, { target }: ChangeEvent<HTMLInputElement>) => {
    const file = target.files?.[0];
    // The same file can be chosen again after it was removed.
    target.value = "";
    if (!file) return;
    setReading(field);
    const write = profileWriter();
    try {
      write({ [field]: await platform.images.imageToDataURL(file, size) });
    } catch {
      toast(t("ed_image_failed"), "err");
    }
    setReading(null);
  };

  return (
    <SettingCard
      icon={<Signature />}
      title="Logo & signature"
      sub="Printed on your bills and invoices. The signature prints only if you upload one — the app never draws a signature for you."
    >
      <FormGrid onPhone={1}>
        {PICTURES.map((picture) => (
          <PictureTile
            key={picture.field}
            picture={picture}
            reading={reading}
            onChoose={(event) => void choose(picture, event)}
          />
        ))}
      </FormGrid>
    </SettingCard>
  );
}

interface PictureTileProps {
  picture: Picture;
  /** The picture whose file is being read. */
  reading: Picture["field"] | null;
  onChoose: (event: ChangeEvent<HTMLInputElement>) => void;
}

function PictureTile({ picture: { field, title, sub }, reading, onChoose }: PictureTileProps) {
  const t = useT();
  const name = t(title);
  const image = useBiz((state) => state.business[field]);
  const setBusiness = useBiz((state) => state.setBusiness);
  const action = reading === field ? "Reading…" : image ? "Replace" : t("ob_upload");
  return (
    <div className="profile-picture">
      <div className="profile-frame">
        {image ? <img src={image} alt={name} /> : <span className="small">Not uploaded</span>}
      </div>
      <div>
        <b>{name}</b>
        <p className="small">{sub}</p>
        <div className="mt-2 flex gap-1">
          <label className="btn btn-ghost h-(--control-sm) px-3" aria-busy={reading !== null}>
            {action}
            <input
              type="file"
              className="sr"
              accept="image/png,image/jpeg,image/webp"
              aria-label={`${action}: ${name}`}
              disabled={reading !== null}
              onChange={onChoose}
            />
          </label>
          {image && (
            <Btn tone="quiet" aria-label={`Remove: ${name}`} onClick={() => setBusiness({ [field]: "" })}>
              {t("st_remove")}
            </Btn>
          )}
        </div>
      </div>
    </div>
  );
}
