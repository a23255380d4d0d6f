/** A key combination, drawn as the keys to press. */
export function Kbd({ combo }: { combo: string }) {
  if (!combo) return <span className="small">Off</span>;
  return (
    <span className="inline-flex gap-1">
      {/* The last sign may itself be a plus. */}
      {combo.split(/\+(?!$)/).map((key) => (
        <kbd key={key} className="kbd">
          {key}
        </kbd>
      ))}
    </span>
  );
}
