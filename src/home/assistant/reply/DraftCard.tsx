import { Check } from "lucide-react";
import { useMemo, useState } from "react";
import { useNavigate } from "react-router";
import { todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr, inrRate } from "@/base/money";
import { BILL_DRAFT, stashDraft } from "@/billing/shared/assistantDrafts";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { ErrorNote, WarnNote } from "@/kit/Note";
import { useBooking } from "@/kit/useBooking";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { PURCHASE_DRAFT } from "@/stock/shared/purchaseDraft";
import { platform, useBiz } from "@/store/useBiz";
import { billDraft, expenseDraft, purchaseDraft } from "../../insights/drafts/drafts";
import type { DraftTag } from "./tags";

const CARD = "grid max-w-md gap-3 wrap-anywhere";

/** A bill, a purchase or an expense that a reply proposes. Nothing is booked without a tap. */
export function DraftCard({ tag, onSaved }: { tag: DraftTag; onSaved: () => void }) {
  return tag.kind === "bill" || tag.kind === "purchase" ? (
    <GoodsCard tag={tag} />
  ) : (
    <ExpenseCard tag={tag} onSaved={onSaved} />
  );
}

function ExpenseCard({ tag, onSaved }: { tag: DraftTag; onSaved: () => void }) {
  const t = useT();
  const { book, busy } = useBooking();
  const [amount = "", category = "", note = ""] = tag.arg.split("|");
  const expense = expenseDraft(amount, category, note);
  if (!expense) return null;

  const write = () => {
    const id = useBiz.getState().addExpense({ date: todayISO(), ...expense });
    // With the expense, not after the wait: the saved chat must never offer it again.
    onSaved();
    return id;
  };

  return (
    <Card as="section" aria-label={t("ai_draft_expense")} className={CARD}>
      <div className="grid gap-1">
        <h3 className="cap">{t("ai_draft_expense")}</h3>
        <p className="money money-lg">{inr(expense.amount)}</p>
        <p className="small">{inOneLine(expense.category, t("ai_draft_today"), expense.note)}</p>
      </div>
      {tag.kind === "expense" || busy ? (
        <Btn className="justify-self-start" busy={busy} onClick={() => book({ write })}>
          {t("ai_draft_confirm")}
        </Btn>
      ) : (
        <p className="flex items-center gap-2 font-semibold text-pos">
          <Check />
          {t("ai_draft_saved")}
        </p>
      )}
    </Card>
  );
}

/** The draft as the books stand now, and how its card and its form differ. */
function goodsOf({ kind, arg }: DraftTag) {
  const [name, ...rest] = arg.split("|");
  const asked = [useBiz.getState(), name, rest.join("|")] as const;
  if (kind === "bill") {
    const draft = billDraft(...asked);
    const stash = () => stashDraft(platform.session, BILL_DRAFT, draft);
    const news = draft.newParty && "ai_draft_new_party";
    return { draft, stash, news, name: draft.party, title: "ai_draft_bill", to: "/invoices" } as const;
  }
  const draft = purchaseDraft(...asked);
  const stash = () => stashDraft(platform.session, PURCHASE_DRAFT, draft);
  const news = draft.newSupplier && "ai_draft_new_supplier";
  return { draft, stash, news, name: draft.supplier, title: "ai_draft_purchase", to: "/purchases" } as const;
}

function GoodsCard({ tag }: { tag: DraftTag }) {
  const t = useT();
  const navigate = useNavigate();
  const [blocked, setBlocked] = useState(false);
  const { draft, stash, news, name, title, to } = useMemo(() => goodsOf(tag), [tag]);
  const heading = `${t(title)} · ${name}`;
  const review = () => (stash() ? void navigate(to) : setBlocked(true));

  return (
    <Card as="section" aria-label={heading} className={CARD}>
      <div>
        <h3>{heading}</h3>
        {news && <p className="small">{t(news)}</p>}
      </div>
      {draft.items.length > 0 && (
        <ul className="rows">
          {draft.items.map((item, at) => (
            <li key={at} className="flex justify-between gap-4 py-2">
              <span>{item.name}</span>
              <span className="money">{`${item.qty} × ${item.free ? 0 : inrRate(item.rate)}`}</span>
            </li>
          ))}
        </ul>
      )}
      {draft.missing.length > 0 && (
        <WarnNote>{fill(t("ai_draft_missing"), { names: draft.missing.join(", ") })}</WarnNote>
      )}
      {/* Where the button was: below it, the dock would cover the message. */}
      {blocked && <ErrorNote>{t("ai_draft_blocked")}</ErrorNote>}
      {draft.items.length > 0 && (
        <>
          <div className="flex flex-wrap items-center justify-between gap-3">
            <b>{fill(t("ai_draft_total"), { amt: inr(draft.estTotal) })}</b>
            <Btn onClick={review}>{t("ai_draft_open")}</Btn>
          </div>
          <p className="small">{t("ai_draft_check")}</p>
        </>
      )}
    </Card>
  );
}
