/** What came of the last action of a card. */
export interface Said {
  ok: boolean;
  text: string;
}

/** The line that tells it. */
export function Outcome({ said }: { said: Said | null }) {
  if (!said) return null;
  if (said.ok) return <output className="pos wrap-anywhere">{said.text}</output>;
  return (
    <p className="neg wrap-anywhere" role="alert">
      {said.text}
    </p>
  );
}
