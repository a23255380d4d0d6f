import { editedFields } from "@/base/edited";
import { idOf, indexById } from "@/base/lists";
import type { BizState } from "@/store/bizState";
import { deriveSaleTotals, keptPayments } from "@/store/jewellery/totals";
import { isNobody, phoneKey } from "@/store/parties/matching";
import type { JewelleryLine, JewellerySale } from "@/store/records/jewellery";
import { partyNoted } from "../../shared/keepBuyer";
import { billOf, draftOf, type JewelleryDraft } from "./jewelleryDraft";

/** A shorter phone tells nobody apart. */
const FEWEST_DIGITS = 7;

/**
 * Stores a draft as a new bill, or in place of the one that is edited, and gives the bill as it is stored. `opened` is
 * that bill as the draft began: what another device has changed meanwhile stays, unless it was typed here too.
 */
export function saveJewelleryDraft(
  store: () => BizState,
  draft: JewelleryDraft,
  opened?: JewellerySale,
): JewellerySale | undefined {
  // The party of a saved bill may be gone by now, and stays on it.
  const isHis = draft.custId !== undefined && draft.custId === opened?.custId;
  const bill = { ...billOf(draft), custId: isHis ? draft.custId : resolveBuyer(store, draft) };
  if (!opened) return store().addJewellerySale(bill);
  const find = () => store().jewellerySales.find(({ id }) => id === opened.id);
  const former = billOf(draftOf(opened, []));
  const { payments: _, ...fields } = editedFields<Partial<JewellerySale>>(former, bill);
  if (fields.lines) fields.lines = joinedLines(bill.lines, former.lines, find()?.lines ?? []);
  const before = new Set(opened.payments.map(idOf));
  const paidSince = find()?.payments.filter(({ id }) => !before.has(id)) ?? [];
  const settled = !isSettledAlike(opened, bill) && { payments: [...bill.payments, ...paidSince] };
  const isCancelledSince = opened.status !== "cancelled" && find()?.status === "cancelled";
  store().updateJewellerySale(opened.id, { ...fields, ...settled });
  // Any other change of a cancelled bill lets it stand again, owed and taxed. Whoever typed this one did not know.
  if (isCancelledSince) store().setJewellerySaleStatus(opened.id, "cancelled");
  return find();
}

/** The pieces that were changed or added here, and the others as another counter has left them since. */
function joinedLines(typed: JewelleryLine[], opened: JewelleryLine[], now: JewelleryLine[]): JewelleryLine[] {
  const [former, there] = [indexById(opened), indexById(now)];
  const isSame = (line: JewelleryLine) => JSON.stringify(line) === JSON.stringify(former.get(line.id));
  const kept = typed.flatMap((line) => (isSame(line) ? (there.get(line.id) ?? []) : line));
  const known = new Set([...opened, ...typed].map(idOf));
  // A piece that was scanned at both counters is one. Two of one code that are on the bill already are two.
  const codes = new Set(kept.flatMap(({ id, code }) => (there.has(id) ? [] : code || [])));
  const joined = [...kept, ...now.filter(({ id, code = "" }) => !known.has(id) && !codes.has(code))];
  // Each may have taken off what the other left.
  return joined.length > 0 ? joined : typed;
}

/** Whether the money is as it was. Then the bill goes on showing what was handed over and the change given. */
const isSettledAlike = (opened: JewellerySale, bill: ReturnType<typeof billOf>) =>
  deriveSaleTotals(opened).payable === deriveSaleTotals(bill).payable &&
  JSON.stringify(keptPayments(opened)) === JSON.stringify(bill.payments);

/** The id of the buyer's party. A new buyer who can be reached becomes one; a walk-in has none. */
function resolveBuyer(store: () => BizState, draft: JewelleryDraft): string | undefined {
  const { billTo, phone, email } = draft;
  const canBeKept = !isNobody(billTo) && (phoneKey(phone).length >= FEWEST_DIGITS || email.trim() !== "");
  return partyNoted(store, draft, canBeKept ? { tags: "customer" } : undefined).custId;
}
