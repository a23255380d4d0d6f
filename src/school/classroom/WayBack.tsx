import { ArrowLeft } from "lucide-react";
import type { ReactNode } from "react";
import { Btn } from "@/kit/Btn";

/** Leads one level up. It takes the focus, and the page begins at its top: the card that led here is gone. */
export function WayBack({ onClick, children }: { onClick: () => void; children: ReactNode }) {
  return (
    <Btn ref={arrive} tone="quiet" className="-ms-2 -mb-2 justify-self-start" icon={<ArrowLeft />} onClick={onClick}>
      {children}
    </Btn>
  );
}

function arrive(button: HTMLButtonElement | null) {
  if (!button) return;
  button.focus({ preventScroll: true });
  window.scrollTo(0, 0);
}
