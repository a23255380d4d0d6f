import { changeWhere, differences } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { JewellerySale } from "../records/jewellery";
import { withStatus } from "./totals";

type Bills = Pick<BusinessDocument, "jewellerySales">;

/**
 * After a merge into the books `before`: all jewellery bills, those as paid or open that are so by the money of both devices.
 * Each knew only of its own when it gave the bill a status.
 */
export function paidTogether({ jewellerySales: before }: Bills, { jewellerySales: now }: Bills): JewellerySale[] {
  const changed = new Set(differences(before, now).come);
  return changeWhere(
    now,
    (bill) => changed.has(bill) && !isVoid(bill) && isPaid(bill) !== isPaid(withStatus(bill)),
    withStatus,
  );
}

const isVoid = ({ status }: JewellerySale) => status === "cancelled" || status === "returned";
const isPaid = ({ status }: JewellerySale) => status === "paid";
