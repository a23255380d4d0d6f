const MOST_REMEMBERED = 10_000;

/** Many bills share few dates, and reading or writing a date takes far longer than looking it up. */
export function remembered<From, To>(workOut: (from: From) => To): (from: From) => To {
  const known = new Map<From, To>();
  return (from) => {
    if (known.size > MOST_REMEMBERED) known.clear();
    let to = known.get(from);
    if (to === undefined) known.set(from, (to = workOut(from)));
    return to;
  };
}

/** Works something out once for each list or record. These never change, and with them it is forgotten. */
export function oncePer<From extends object, To>(workOut: (from: From) => To): (from: From) => To {
  const known = new WeakMap<From, { to: To }>();
  return (from) => {
    let kept = known.get(from);
    if (!kept) known.set(from, (kept = { to: workOut(from) }));
    return kept.to;
  };
}
