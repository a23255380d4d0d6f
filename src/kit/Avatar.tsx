/** The first letter of a name in a round field. The name itself stands beside it. */
export function Avatar({ name }: { name: string }) {
  // A letter of an Indian script with its signs is one letter, though several characters.
  const first = new Intl.Segmenter().segment(name.trim())[Symbol.iterator]().next().value?.segment;
  return (
    <span className="avatar" aria-hidden="true">
      {(first ?? "?").toLocaleUpperCase()}
    </span>
  );
}
