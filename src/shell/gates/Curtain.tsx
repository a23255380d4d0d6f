import { type ReactNode, useInsertionEffect } from "react";
import { focusForKeys } from "@/kit/useDialog";
import { lobby, stage } from "@/platform/stage";
import { isDoor } from "./gate";
import { useGate } from "./useGate";
import { useShownPath } from "./shownPath";

/**
 * Stands around the program, and takes all that it draws out of the document while the business is locked. The lock
 * screen is drawn apart from it: from there no way leads to what waits here, not even for the browser's own tools.
 */
export function Curtain({ children }: { children: ReactNode }) {
  const path = useShownPath((shown) => shown.path);
  const isClosed = isDoor(useGate(path));

  // Before any layout effect: a dialog that comes back opens only within the document.
  useInsertionEffect(() => {
    if (isClosed) return;
    lobby.append(stage);
    return () => {
      stage.remove();
      // The PIN's field could not take the focus while a dialog was open.
      focusForKeys(lobby.querySelector("input"));
    };
  }, [isClosed]);
  return children;
}
