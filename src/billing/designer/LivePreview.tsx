import { memo, useDeferredValue } from "react";
import { PaperPreview } from "@/documents/preview/PaperPreview";
import { previewPage, type Proof } from "./pages";

/** The sample on its paper. It is drawn after the controls have answered. */
export function LivePreview({ proof }: { proof: Proof }) {
  return <Paper proof={useDeferredValue(proof)} />;
}

const Paper = memo(function Paper({ proof }: { proof: Proof }) {
  const title = `Live Preview (${proof.design.paper.toUpperCase()})`;
  return <PaperPreview {...previewPage(proof)} title={title} className="designer-preview" />;
});
