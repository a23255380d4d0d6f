import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { inr } from "@/base/money";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { platform, useBiz } from "@/store/useBiz";
import { anItem, anOrder } from "@/test/builders";
import { dice } from "@/test/dice";
import { draw } from "@/test/draw";
import {
  contacts,
  type Line,
  lineSteps,
  PARTIES,
  type PartyOfList,
  products,
  sellingPrice,
  sumOf,
  unitPrice,
} from "@/test/randomHand/goods";
import { button, find, key, labelled, leave, play, press, select, type Step, type } from "@/test/randomHand/hand";
import { ORDER_TO_INVOICE } from "../shared/orderToInvoice";
import { dropHandOffs, readHandOff } from "./handOffs";
import { InvoiceForm } from "./InvoiceForm";
import type { InvoiceDraft } from "./invoiceDraft";
import { useFormHabits } from "./useFormHabits";

interface Bill {
  buyer?: PartyOfList;
  /** Somebody is named who is in no list. */
  isStranger: boolean;
  place: string;
  /** It was chosen before anybody was named, and is for whoever comes. */
  isPlaceOfNobody?: boolean;
  lines: Line[];
}

const BOOKED = { qty: 10, rate: 280, discount: 20 };
const [, RAJ] = PARTIES;
const order = anOrder({
  customer: RAJ.name,
  custPhone: RAJ.phone,
  items: [anItem({ name: "Rice", productId: "Rice", gstRate: 5, ...BOOKED })],
});

/** An order costs what was booked, and brings its part of the booked discount, for the party that has booked it. */
const totalOf = ({ lines, buyer }: Bill) =>
  sumOf(lines, (line) =>
    line.booked && buyer === RAJ
      ? { rate: line.booked.rate, discount: () => Math.min(1, line.qty / line.booked!.qty) * line.booked!.discount }
      : {
          rate: unitPrice(line, (item, pieces) => sellingPrice(item, pieces, buyer)),
          discount: (gross) => (gross * (buyer?.percent ?? 0)) / 100,
        },
  );

/** The state to which the goods go decides the tax. */
const taxOf = ({ place, buyer }: Bill) => (["27", ""].includes(place || buyer?.state || "") ? "CGST" : "IGST");

function Form({ start }: { start?: Partial<InvoiceDraft> }) {
  return <InvoiceForm start={start} habits={useFormHabits()} onClose={() => {}} onSaved={() => {}} />;
}

/** Whose khata the form says the bill is for. */
const khata = () => find(".bill-udhar").textContent.match(/khata of (.+) after/)?.[1];

/** The ways to say who buys, and where the goods go. */
function buyerSteps(bill: Bill, roll: (sides: number) => number): Step<Line>[] {
  const nameField = () => find('[placeholder="Search or enter customer name"]');
  let left: Pick<Bill, "buyer" | "place"> | undefined;
  /** Whoever is known takes the place of supply with him; one with a GSTIN brings his own. */
  const sold = (buyer?: Bill["buyer"], isStranger = false) => {
    if (buyer === bill.buyer && isStranger === bill.isStranger) return;
    if (bill.buyer) left = { buyer: bill.buyer, place: bill.place };
    const isOfNobody = bill.isPlaceOfNobody || !(bill.buyer || bill.isStranger);
    if (!isOfNobody || buyer?.state) bill.place = "";
    Object.assign(bill, { buyer, isStranger });
  };
  return [
    [
      "picks a party",
      () => {
        const party = PARTIES[roll(3)];
        type(nameField(), party.name.slice(0, 3));
        key("Enter");
        // Its first letters alone are nobody's name.
        sold(undefined);
        sold(party);
      },
    ],
    [
      "types a party's name in full",
      () => {
        const party = PARTIES[roll(3)];
        type(nameField(), party.name.toLowerCase());
        leave();
        // His name typed back brings what was set for him.
        const back = left?.buyer === party ? left : undefined;
        const isOther = party !== bill.buyer;
        sold(party);
        if (back && isOther) bill.place = back.place;
      },
    ],
    [
      "types a new name",
      () => {
        type(nameField(), "Mohan");
        leave();
        sold(undefined, true);
      },
    ],
    [
      "types a party's number, and takes it off again",
      () => {
        const party = PARTIES[roll(2)];
        type(labelled("Phone"), party.phone);
        leave();
        const isHis = bill.buyer ? bill.buyer === party : !bill.isStranger;
        if (find(".bill-udhar")) expect(khata()).toBe(isHis ? party.name : undefined);
        type(labelled("Phone"), "");
        leave();
      },
    ],
    [
      "presses Walk-in",
      () => {
        press(button("Walk-in customer"));
        sold(undefined);
      },
    ],
    [
      "chooses a state",
      () => {
        const place = ["", "27", "29"][roll(3)];
        if (place !== bill.place) bill.isPlaceOfNobody = !(bill.buyer || bill.isStranger);
        bill.place = place;
        select(labelled("Place of supply"), bill.place);
      },
    ],
  ];
}

it.each([
  [1, "a new bill"],
  [2, "a new bill"],
  [3, "the bill of an order"],
  [4, "the bill of an order"],
])("comes to what the goods cost this buyer after every step of a random hand: %i, %s", async (seed, kind) => {
  // On a phone, a part that is known is folded.
  await page.viewport(1366, 768);
  useBiz.setState({ business: { ...EMPTY_BUSINESS, gstin: "27AAAPN0000A1ZU" }, products, contacts, sales: [] });
  const suppliesOrder = kind !== "a new bill";
  if (suppliesOrder) platform.session.set(ORDER_TO_INVOICE, order.id);
  const start = readHandOff(platform.session, { salesOrders: [order], invoices: [], contacts, products });
  dropHandOffs(platform.session);
  draw(
    <MemoryRouter>
      <Form start={{ ...start, pay: "credit", isPayTyped: true }} />
    </MemoryRouter>,
  );
  const roll = dice(seed).below;
  const bill: Bill = suppliesOrder
    ? { buyer: RAJ, isStranger: false, place: "", lines: [{ item: 0, qty: 10, booked: BOOKED }] }
    : { isStranger: false, place: "", lines: [] };
  await play({
    roll,
    steps: [...lineSteps(bill.lines, roll, () => bill.buyer?.list === 1), ...buyerSteps(bill, roll)],
    lines: bill.lines,
    check(story) {
      const total = find(".bill-total .money").textContent;
      const tax = find(".bill-sums .sums").textContent.match(/[CI]GST/)?.[0];
      expect([total, tax], story).toEqual([inr(totalOf(bill)), taxOf(bill)]);
      if (find(".bill-udhar")) expect(khata(), story).toBe(bill.buyer?.name);
    },
  });
});
