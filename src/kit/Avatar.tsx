import { firstLetter } from "@/base/letters";

/** The first letter of a name in a round field. The name itself stands beside it. */
export function Avatar({ name }: { name: string }) {
  return (
    <span className="avatar" aria-hidden="true">
      {(firstLetter(name) || "?").toLocaleUpperCase()}
    </span>
  );
}
