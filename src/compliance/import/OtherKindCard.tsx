import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { WarnNote } from "@/kit/Note";
import { type ImportKind, textsOfKind } from "./columns/fields";

interface OtherKindCardProps {
  kind: ImportKind;
  otherKinds: readonly ImportKind[];
  onKind: (kind: ImportKind) => void;
  onKeep: () => void;
}

const nameOf = (kind: ImportKind) => textsOfKind(kind).label.toLowerCase();

/** Stands in place of the preview while the list seems to be of another kind. */
export function OtherKindCard({ kind, otherKinds, onKind, onKeep }: OtherKindCardProps) {
  return (
    <Card as="section" className="grid grid-cols-1 gap-3">
      <WarnNote>
        This looks like a list of {otherKinds.map(nameOf).join(" or ")}, not of {nameOf(kind)}.
      </WarnNote>
      <div className="flex flex-wrap gap-2">
        {otherKinds.map((other) => (
          <Btn key={other} onClick={() => onKind(other)}>
            These are {nameOf(other)}
          </Btn>
        ))}
        <Btn tone="quiet" onClick={onKeep}>
          No, these are {nameOf(kind)}
        </Btn>
      </div>
    </Card>
  );
}
