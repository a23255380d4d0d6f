import { memo, useEffect, useState } from "react";
import { PaperPreview } from "@/documents/preview/PaperPreview";
import { previewPage, type Proof } from "./pages";

/** Long enough for a control to have its picture first, too short to be felt. */
const PAUSE_MS = 80;

/** The sample on its paper. It follows when the hands pause. */
export function LivePreview({ proof }: { proof: Proof }) {
  const [shown, setShown] = useState(proof);
  useEffect(() => {
    const pause = setTimeout(() => setShown(proof), PAUSE_MS);
    return () => clearTimeout(pause);
  }, [proof]);
  return <Paper proof={shown} />;
}

const Paper = memo(function Paper({ proof }: { proof: Proof }) {
  const title = `Live Preview (${proof.design.paper.toUpperCase()})`;
  return <PaperPreview {...previewPage(proof)} title={title} className="designer-preview" />;
});
