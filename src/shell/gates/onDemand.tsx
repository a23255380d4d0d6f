import { type ComponentType, lazy, useState } from "react";

/**
 * A screen whose code comes when it is needed, or earlier by `fetch`. Once that is here the screen is drawn at once;
 * `lazy` alone would still show the waiting mark first, and React keeps that up for 300 ms.
 */
export function onDemand<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let fetched: ComponentType<Props> | undefined;
  let coming: Promise<ComponentType<Props>> | undefined;
  const fetch = () =>
    (coming ??= load().then(
      (screen) => (fetched = screen),
      (failure: unknown) => {
        coming = undefined;
        throw failure;
      },
    ));
  const Waiting: ComponentType<Props> = lazy(async () => ({ default: await fetch() }));

  function Screen(props: Props) {
    // The same one for as long as it is shown, or it would lose what was typed into it.
    const [Shown] = useState(() => fetched ?? Waiting);
    return <Shown {...props} />;
  }
  return Object.assign(Screen, { fetch });
}
