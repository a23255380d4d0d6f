/** The fields that a form has changed. The others keep what another device wrote into them while it was open. */
export function editedFields<T extends object>(first: T, now: T): Partial<T> {
  const names = Object.keys({ ...first, ...now }) as (keyof T)[];
  const changed = names.filter(
    (name) => first[name] !== now[name] && JSON.stringify(first[name]) !== JSON.stringify(now[name]),
  );
  return Object.fromEntries(changed.map((name) => [name, now[name]])) as Partial<T>;
}
