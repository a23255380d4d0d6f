import { memo } from "react";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { PartyName } from "@/kit/PartyName";
import { RecordRow } from "@/kit/RecordRow";
import { useToday } from "@/kit/useToday";
import { type ChequeEntry, chequeFacts, isPostDated } from "./cheques";
import { SignedMoney } from "./SignedMoney";

const BADGES = {
  postDated: <Badge tone="amber">Post-dated</Badge>,
  pending: <Badge tone="blue">Not cleared</Badge>,
  cleared: <Badge tone="green">Cleared</Badge>,
  bounced: <Badge tone="red">Bounced</Badge>,
};

interface ChequeRowProps {
  entry: ChequeEntry;
  /** Left out where the bank has returned it. */
  onClear?: (entry: ChequeEntry) => void;
  onBounce: (entry: ChequeEntry) => void;
}

/** One cheque, with what may still happen to it. */
export const ChequeRow = memo(function ChequeRow({ entry, onClear, onBounce }: ChequeRowProps) {
  const { status } = entry.cheque;
  const isEarly = isPostDated(entry, useToday());
  return (
    <RecordRow
      title={<PartyName of={entry.buyer}>{entry.party}</PartyName>}
      facts={chequeFacts(entry)}
      figure={
        <>
          <SignedMoney amount={entry.amount} />
          {BADGES[isEarly ? "postDated" : status]}
        </>
      }
      actions={
        status !== "bounced" && (
          <>
            {status === "pending" && onClear && (
              <Btn tone="quiet" disabled={isEarly} onClick={() => onClear(entry)}>
                Cleared
              </Btn>
            )}
            <Btn tone="quiet" onClick={() => onBounce(entry)}>
              Bounced
            </Btn>
          </>
        )
      }
    />
  );
});
