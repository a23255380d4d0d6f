import { type ComponentType, useEffect, useState } from "react";

/**
 * A part of a page whose code comes when it is first shown. It is drawn as soon as that is here, whereas React would
 * hold back a `lazy` one for 300 ms. A failure goes to the page's boundary.
 */
export function loadedLater(load: () => Promise<ComponentType>): ComponentType {
  let loaded: ComponentType | undefined;
  return function Part() {
    const [Shown, show] = useState(() => loaded);
    useEffect(() => {
      if (Shown) return;
      load().then(
        (part) => show(() => (loaded = part)),
        (failure: unknown) =>
          show(() => {
            throw failure;
          }),
      );
    }, [Shown]);
    return Shown ? <Shown /> : null;
  };
}
