import { Download, Share2 } from "lucide-react";
import { useRef, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { useT } from "@/language/useT";
import { elementPicture } from "@/platform/elementPicture";
import { platform } from "@/store/useBiz";
import { QrCard, type QrCardProps } from "./QrCard";

export const PICTURE_NAME = "feedback-qr.png";

interface QrPreviewProps {
  card: QrCardProps;
  onShare: () => void;
  onError: (text: string) => void;
}

/** The card as it is printed, to download or to share. */
export function QrPreview({ card, onShare, onError }: QrPreviewProps) {
  const t = useT();
  const paper = useRef<HTMLDivElement>(null);
  const [isDrawing, setDrawing] = useState(false);

  async function download() {
    setDrawing(true);
    await handOut(paper.current!).catch(() => onError(t("fq_dl_fail")));
    setDrawing(false);
  }

  return (
    <Card className="grid justify-items-center gap-3">
      <div ref={paper}>
        <QrCard {...card} use="counter" />
      </div>
      <div className="flex flex-wrap justify-center gap-2">
        <Btn tone="ghost" icon={<Download />} busy={isDrawing} onClick={() => void download()}>
          {isDrawing ? "…" : `${t("download")} PNG`}
        </Btn>
        <Btn tone="ghost" icon={<Share2 />} onClick={onShare}>
          {t("share")}
        </Btn>
      </div>
    </Card>
  );
}

async function handOut(paper: HTMLElement) {
  const picture = await elementPicture(paper, platform.phone.isNativeApp ? 2 : 2.5);
  const files = [new File([picture], PICTURE_NAME, { type: "image/png" })];
  const sent = platform.share.canShare(files) ? await platform.share.send({ files, title: "Feedback QR" }) : undefined;
  if (sent !== "shared" && sent !== "cancelled") platform.files.download(PICTURE_NAME, files[0]);
}
