import { Component, type ReactNode } from "react";
import { stage } from "@/platform/stage";

interface KeptScrollProps {
  /** Whether the page below is out of sight, where elements forget how far they were scrolled. */
  isWaiting: boolean;
  children: ReactNode;
}

/** Brings a page back scrolled as it was. A class, since only that is asked before the page goes out of sight. */
export class KeptScroll extends Component<KeptScrollProps> {
  places: [element: Element, top: number, left: number][] = [];

  override getSnapshotBeforeUpdate(before: KeptScrollProps) {
    if (this.props.isWaiting && !before.isWaiting)
      this.places = [document.scrollingElement!, ...stage.querySelectorAll("*")]
        .map((element): (typeof this.places)[number] => [element, element.scrollTop, element.scrollLeft])
        .filter(([, top, left]) => top || left);
    return null;
  }

  override componentDidUpdate(before: KeptScrollProps) {
    if (before.isWaiting && !this.props.isWaiting)
      for (const [element, top, left] of this.places) element.scrollTo({ top, left, behavior: "instant" });
  }

  override render() {
    return this.props.children;
  }
}
