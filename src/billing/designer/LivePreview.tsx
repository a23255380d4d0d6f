import { memo } from "react";
import { PaperPreview } from "@/documents/preview/PaperPreview";
import { useAfterPause } from "@/documents/preview/useAfterPause";
import { previewPage, type Proof } from "./pages";

/** Long enough for a control to have its picture first, too short to be felt. */
const PAUSE_MS = 80;

/** The sample on its paper. It follows when the hands pause. */
export function LivePreview({ proof }: { proof: Proof }) {
  const shown = useAfterPause(proof, PAUSE_MS);
  return shown && <Paper proof={shown} />;
}

const Paper = memo(function Paper({ proof }: { proof: Proof }) {
  const title = `Live Preview (${proof.design.paper.toUpperCase()})`;
  return <PaperPreview {...previewPage(proof)} title={title} className="designer-preview" />;
});
