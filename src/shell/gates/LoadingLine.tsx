import { APP_NAME } from "@/base/config";

/** What a page shows from its very first moment, drawn exactly as the page itself brings it along. */
export function LoadingLine() {
  return <p style={{ display: "grid", minHeight: "100dvh", placeItems: "center" }}>Loading {APP_NAME}…</p>;
}
