import { Camera, CameraOff } from "lucide-react";
import { type Ref, useState } from "react";
import { BarcodeScanner } from "@/billing/shared/BarcodeScanner";
import { Btn } from "@/kit/Btn";
import { Form } from "@/kit/Form";
import { TextInput } from "@/kit/TextField";
import { useT } from "@/language/useT";

interface CodeReaderProps {
  onCode: (code: string) => void;
  /** What the last code was. */
  last: string;
  ref: Ref<HTMLInputElement>;
}

/** Takes one code after the other: typed, from a USB scanner or from the camera. */
export function CodeReader({ onCode, last, ref }: CodeReaderProps) {
  const t = useT();
  const [text, setText] = useState("");
  const [isCameraOn, setIsCameraOn] = useState(false);
  const take = (code: string) => {
    if (code.trim()) onCode(code.trim());
  };
  const enter = () => {
    take(text);
    setText("");
  };

  return (
    <Form className="flex-none gap-2" onSave={enter}>
      <div className="flex gap-2">
        <TextInput
          ref={ref}
          aria-label={t("pos_barcode")}
          placeholder="Scan or type barcode / code"
          autoCapitalize="none"
          spellCheck={false}
          data-codes="any"
          enterKeyHint="enter"
          value={text}
          onChange={setText}
        />
        <Btn
          tone="ghost"
          className="flex-none px-3"
          aria-label={isCameraOn ? "Stop camera" : "Scan with camera"}
          onClick={() => setIsCameraOn(!isCameraOn)}
        >
          {isCameraOn ? <CameraOff className="m-0" /> : <Camera className="m-0" />}
        </Btn>
      </div>
      {isCameraOn && <BarcodeScanner active onDetected={take} />}
      <p className="small wrap-anywhere" aria-live="polite">
        {last ? (
          <>
            Last: <b className="text-ink">{last}</b>
          </>
        ) : (
          "Each scan adds 1. A USB scanner works too: keep this box focused."
        )}
      </p>
    </Form>
  );
}
