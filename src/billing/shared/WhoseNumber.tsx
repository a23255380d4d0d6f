import { useMemo } from "react";
import { useAfterPause } from "@/documents/preview/useAfterPause";
import { Btn } from "@/kit/Btn";
import { WarnNote } from "@/kit/Note";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import type { Buyer } from "./whoBuys";

/** The pause in the typing after which a number counts as typed, in milliseconds. */
const PAUSE = 300;

interface WhoseNumberProps {
  /** The party that the bill names with another number than its own; nobody for no question. */
  party?: Contact;
  billTo: string;
  phone: string;
  sellTo: (buyer: Partial<Buyer>) => void;
}

/** Asks whether a party has a new number, or somebody else of that name buys: he would owe the bill in a khata of his own. */
export function WhoseNumber({ party, billTo, phone, sellTo }: WhoseNumberProps) {
  const typed = useAfterPause(
    useMemo(() => ({ phone }), [phone]),
    PAUSE,
  );
  if (!party || typed?.phone !== phone) return null;
  const takeNumber = () => {
    useBiz.getState().crmUpdate("contacts", party.id, { phone });
    sellTo({ party: { ...party, phone } });
  };
  return (
    <WarnNote className="mt-2">
      <p>
        {party.name} has the number {party.phone}. Is {phone} the new one, or another customer&apos;s?
      </p>
      <div className="actions">
        <Btn tone="ghost" className="no-underline" onClick={takeNumber}>
          New number
        </Btn>
        <Btn tone="ghost" className="no-underline" onClick={() => sellTo({ billTo, phone, isNamesake: true })}>
          Another customer
        </Btn>
      </div>
    </WarnNote>
  );
}
