import { useEffect, useRef, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { useT } from "@/language/useT";
import { programFile } from "@/platform/programFile";

const PATIENCE = 12_000;

/** The strip of market prices, or why it is missing. */
export function MarketTicker() {
  const t = useT();
  const [hasFailed, setFailed] = useState(false);
  if (!hasFailed) return <TickerFrame setFailed={setFailed} />;
  return (
    <Card pad="sm" className="flex min-h-19 items-center justify-between gap-3">
      <output>
        <b className="block">{t("nw_failed")}</b>
        <span className="small block">{t("nw_failed_sub")}</span>
      </output>
      <Btn tone="ghost" onClick={() => setFailed(false)}>
        Retry
      </Btn>
    </Card>
  );
}

/** One attempt. The page in the frame (scripts/tickerPage.ts) says "shown" or "failed". */
function TickerFrame({ setFailed }: { setFailed: (failed: true) => void }) {
  const frame = useRef<HTMLIFrameElement>(null);
  useEffect(() => {
    const check = setTimeout(() => setFailed(true), PATIENCE);
    function hear({ source, data }: MessageEvent) {
      if (source !== frame.current?.contentWindow) return;
      if (data === "shown") clearTimeout(check);
      if (data === "failed") setFailed(true);
    }
    window.addEventListener("message", hear);
    return () => {
      clearTimeout(check);
      window.removeEventListener("message", hear);
    };
  }, [setFailed]);

  // Never add "allow-same-origin": the outside script would reach the books on this device.
  return (
    <iframe
      ref={frame}
      title="Market prices"
      sandbox="allow-scripts"
      src={programFile("/ticker.html")}
      className="card pad-none h-19 w-full"
    />
  );
}
