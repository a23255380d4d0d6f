import { Copy, Download, ExternalLink } from "lucide-react";
import { TAX_PORTALS } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { toast } from "@/kit/Toaster";
import { useT } from "@/language/useT";
import { platform } from "@/store/useBiz";
import type { EDocMode } from "./transport";

const EDOC_PORTALS = {
  ewb: {
    name: "e-Way Bill portal",
    steps: "Log in > e-Waybill > Generate Bulk > choose this file > Upload & Generate.",
  },
  einv: {
    name: "e-Invoice portal (IRP)",
    steps: "Log in > e-Invoice > Bulk Upload > choose this file. Download the result and copy the IRN and Ack no.",
  },
};

interface UploadProps {
  mode: EDocMode;
  disabled: boolean;
  file: () => { name: string; text: string };
}

/** Hands out the file, and says what to do with it on the portal. */
export function Upload({ mode, disabled, file }: UploadProps) {
  const t = useT();
  function download() {
    const { name, text } = file();
    platform.files.download(name, text, "application/json");
    toast(`${name} downloaded`);
  }

  async function copy() {
    if (!platform.clipboard.available) return;
    if (await platform.clipboard.copy(file().text)) toast("JSON copied");
    else toast("Could not copy", "err");
  }

  return (
    <>
      <div className="flex flex-wrap items-center gap-2">
        <Btn disabled={disabled} onClick={download}>
          <Download />
          Download JSON
        </Btn>
        <Btn tone="ghost" disabled={disabled} onClick={copy}>
          <Copy />
          {t("ca_copy")}
        </Btn>
        <a className="btn btn-quiet" href={TAX_PORTALS[mode]} target="_blank" rel="noreferrer">
          {EDOC_PORTALS[mode].name}
          <ExternalLink />
        </a>
      </div>
      <p className="small">{EDOC_PORTALS[mode].steps}</p>
    </>
  );
}
