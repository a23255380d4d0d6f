import { type ReactNode, useMemo, useState } from "react";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { useAfterPause } from "@/documents/preview/useAfterPause";
import { Btn } from "@/kit/Btn";
import { Modal } from "@/kit/Modal";
import { WarnNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import type { Contact } from "@/store/records/parties";
import { useBiz } from "@/store/useBiz";
import { nameOf } from "./keepBuyer";
import type { AskedBuyer } from "./useBuyerQuestion";
import { answeredBy, type Buyer } from "./whoBuys";

/** The pause in the typing after which a name or a number counts as typed, in milliseconds. */
const PAUSE = 300;
/** The second half of a double press comes within so many milliseconds. */
const DOUBLE_PRESS = 500;

interface BuyerQuestionProps {
  asked: AskedBuyer;
  buyer: Buyer;
  sellTo: (buyer: Partial<Buyer>) => void;
  /** Nobody owes an order yet, and a salesman does not see what the parties of another one owe. */
  isOrder?: boolean;
}

/**
 * Asks whose khata a bill is for where his name and number do not tell. It stands in the form, and comes as a sheet to
 * whoever saves before the answer.
 */
export function BuyerQuestion({ asked, buyer, sellTo, isOrder }: BuyerQuestionProps) {
  const t = useT();
  const { billTo, phone } = buyer;
  const title = isOrder ? "Whose order is this?" : "Who owes this bill?";
  const typed = useAfterPause(
    useMemo(() => ({ billTo, phone }), [billTo, phone]),
    PAUSE,
  );
  const { party, untold } = asked;
  if (!asked.isOpen)
    return untold ? (
      <p className="small mt-2">
        Khata of {party ? inOneLine(party.name, party.phone || party.address) : "a new customer"}{" "}
        <button type="button" className="link" onClick={() => sellTo(untold)}>
          {t("ob_change")}
        </button>
      </p>
    ) : null;
  const answer = (debtor?: Contact) => sellTo(answeredBy(buyer, debtor));
  const answers = (
    <div className={asked.isAsked ? "grid grid-cols-1 gap-2" : "mt-2 flex flex-wrap gap-2"}>
      {asked.among.map((party, place) => (
        <Answer
          key={party.id}
          isFirst={place === 0}
          name={inOneLine(party.name, party.phone || "No phone")}
          onClick={() => answer(party)}
        >
          <PartyFacts party={party} isOrder={isOrder} />
        </Answer>
      ))}
      <Answer name={inOneLine(nameOf(buyer), nameOf(buyer) !== phone && phone)} onClick={() => answer()}>
        New customer
      </Answer>
    </div>
  );
  if (asked.isAsked)
    return (
      <Modal open title={title} onClose={asked.wait}>
        {answers}
      </Modal>
    );
  if (typed?.phone !== phone || typed.billTo !== billTo) return null;
  return (
    <WarnNote className="mt-2">
      {title}
      {answers}
    </WarnNote>
  );
}

interface AnswerProps {
  name: string;
  /** The cursor waits here. */
  isFirst?: boolean;
  children: ReactNode;
  onClick: () => void;
}

/** One answer. The press that has brought the question is often a double one, and its second half answers nothing. */
function Answer({ name, isFirst, children, onClick }: AnswerProps) {
  const [since] = useState(() => performance.now());
  return (
    <Btn
      tone="ghost"
      className="h-auto min-h-(--control) py-1 no-underline"
      data-autofocus={isFirst || undefined}
      onClick={({ detail, timeStamp }) => (detail !== 1 && timeStamp - since < DOUBLE_PRESS) || onClick()}
    >
      <span className="grid min-w-0">
        <span className="cut">{name}</span>
        <span className="small line-clamp-2 whitespace-normal">{children}</span>
      </span>
    </Btn>
  );
}

/** What tells a party from the others besides its name and phone. */
function PartyFacts({ party, isOrder }: { party: Contact; isOrder?: boolean }) {
  const due = isOrder ? 0 : useBiz.books.due(party);
  return inOneLine(due > 0 && `owes ${inr(due)}`, party.address || party.gstin);
}
