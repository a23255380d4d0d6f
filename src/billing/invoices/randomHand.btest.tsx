import { flushSync } from "react-dom";
import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { inr } from "@/base/money";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { aParty, aProduct } from "@/test/builders";
import { draw } from "@/test/draw";
import { InvoiceForm } from "./InvoiceForm";
import { useFormHabits } from "./useFormHabits";

// Figures of which no percentage leaves a part of a paisa, so that the sums below need no rounding.
const GOODS = [
  { name: "Rice", code: "8901030865275", gst: 5, price: [400, 360], slab: 0 },
  { name: "Soap", code: "8901030865282", gst: 18, price: [200, 160], slab: 120 },
  { name: "Pen", code: "8901030865299", gst: 12, price: [80, 80], slab: 0 },
];
const PARTIES = [
  { name: "Ram Traders", phone: "9800000147", state: "29", list: 0, percent: 0 },
  { name: "Raj Depot", phone: "9800000003", state: "", list: 1, percent: 10 },
  { name: "Jai Agency", phone: "", state: "27", list: 0, percent: 5 },
];
const products = GOODS.map(({ name, code, gst, price: [retail, wholesale], slab }) =>
  aProduct({
    id: name,
    name,
    barcode: code,
    gstRate: gst,
    price: retail,
    prices: { wholesale },
    ...(slab && { slabs: [{ minQty: 10, price: slab }] }),
    stock: 9999,
  }),
);
const contacts = PARTIES.map(({ name, phone, state, list, percent }) =>
  aParty({
    id: name,
    name,
    phone,
    gstin: state && `${state}AABCS1429B1ZB`,
    priceTier: list ? "wholesale" : undefined,
    extraDiscount: percent || undefined,
  }),
);

interface Line {
  item: number;
  qty: number;
  rate?: number;
  discount?: number;
  gst?: number;
  isFree?: boolean;
}
interface Bill {
  buyer?: (typeof PARTIES)[number];
  place: string;
  lines: Line[];
}

/** What the bill comes to, worked out on fingers. */
function sumOf({ buyer, lines }: Bill): number {
  return lines.reduce((sum, { item, qty, rate, discount, gst, isFree }) => {
    const { price, slab, gst: usual } = GOODS[item];
    const gross = qty * (rate ?? (slab && qty >= 10 ? slab : price[buyer?.list ?? 0]));
    const less = Math.min(gross, discount ?? (gross * (buyer?.percent ?? 0)) / 100);
    return isFree ? sum : sum + ((gross - less) * (100 + (gst ?? usual))) / 100;
  }, 0);
}

/** The state to which the goods go decides the tax. */
const taxOf = ({ place, buyer }: Bill) => (["27", ""].includes(place || buyer?.state || "") ? "CGST" : "IGST");

function Form() {
  return <InvoiceForm habits={useFormHabits()} onClose={() => {}} onSaved={() => {}} />;
}

const find = <T extends Element>(selector: string) => document.querySelector<T>(selector)!;
const labelled = (label: string, around: ParentNode = document) =>
  [...around.querySelectorAll<HTMLElement>(".field, .check")]
    .find(({ textContent }) => textContent.startsWith(label))!
    .querySelector<HTMLElement>("input, select")!;
const button = (text: string) =>
  [...document.querySelectorAll("button")].find(({ textContent }) => textContent === text)!;
const press = (element: HTMLElement) => flushSync(() => element.click());
const key = (name: string) =>
  flushSync(() => document.activeElement!.dispatchEvent(new KeyboardEvent("keydown", { key: name, bubbles: true })));

/** Types over what a field holds. */
function type(field: Element, text: string) {
  const input = field as HTMLInputElement;
  flushSync(() => input.focus());
  input.setRangeText(text, 0, input.value.length, "end");
  flushSync(() => input.dispatchEvent(new Event("input", { bubbles: true })));
}
function select(field: Element, value: string) {
  (field as HTMLSelectElement).value = value;
  flushSync(() => field.dispatchEvent(new Event("change", { bubbles: true })));
}
/** Types a figure key by key, also where the very same one stands already. */
function typeFigure(field: Element, figure: number) {
  type(field, "");
  type(field, `${figure}`);
}
const leave = () => flushSync(() => (document.activeElement as HTMLElement).blur());

/** The same numbers for the same seed. */
function dice(seed: number) {
  let state = seed;
  return (sides: number) => {
    state = (state * 48271) % 2147483647;
    return state % sides;
  };
}

it.each([1, 2])("comes to what the goods cost this buyer after every step of a random hand: %i", async (seed) => {
  // On a phone, a part that is known is folded.
  await page.viewport(1366, 768);
  useBiz.setState({ business: { ...EMPTY_BUSINESS, gstin: "27AAAPN0000A1ZU" }, products, contacts, sales: [] });
  draw(
    <MemoryRouter>
      <Form />
    </MemoryRouter>,
  );
  const roll = dice(seed);
  const bill: Bill = { place: "", lines: [] };
  const done: string[] = [];
  const nameField = () => find('[placeholder="Search or enter customer name"]');
  let left: Pick<Bill, "buyer" | "place"> | undefined;
  /** Whoever is known takes the place of supply with him; one with a GSTIN brings his own. */
  const sold = (buyer?: Bill["buyer"]) => {
    if (buyer === bill.buyer) return;
    if (bill.buyer) left = { buyer: bill.buyer, place: bill.place };
    if (bill.buyer || buyer?.state) bill.place = "";
    bill.buyer = buyer;
  };
  const field = async (place: number, label: string) => {
    const row = `[data-line="${place}"]`;
    if (!find(`${row} .line-more`)) press(find(`${row} .line-fold`));
    await expect.poll(() => find(`${row} .line-more`)).toBeTruthy();
    return labelled(label, find(row));
  };

  const steps: [string, (place: number, line: Line) => unknown][] = [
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
        sold(undefined);
      },
    ],
    [
      "types a party's number",
      () => {
        const party = PARTIES[roll(2)];
        type(labelled("Phone"), party.phone);
        leave();
        sold(party);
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
        bill.place = ["", "27", "29"][roll(3)];
        select(labelled("Place of supply"), bill.place);
      },
    ],
    [
      "adds an item",
      () => {
        const item = roll(3);
        const place = bill.lines.length;
        if (place > 0) press(button("Add item"));
        type(find(`[data-line="${place}"] .line-name`), GOODS[item].name);
        key("Enter");
        bill.lines.push({ item, qty: 1 });
      },
    ],
    [
      "scans an item",
      async (place) => {
        const item = roll(3);
        (await field(place, "Qty")).focus();
        for (const digit of GOODS[item].code) key(digit);
        key("Enter");
        const known = bill.lines.find((line) => line.item === item && !line.isFree);
        if (known) known.qty += 1;
        else bill.lines.push({ item, qty: 1 });
      },
    ],
    [
      "types a quantity",
      async (place, line) => {
        line.qty = 1 + roll(15);
        typeFigure(await field(place, "Qty"), line.qty);
      },
    ],
    [
      "types a rate",
      async (place, line) => {
        line.rate = 40 + 40 * roll(9);
        line.isFree = false;
        typeFigure(await field(place, "Rate"), line.rate);
      },
    ],
    [
      "types a discount",
      async (place, line) => {
        if (line.isFree) return;
        line.discount = 2 * roll(20);
        typeFigure(await field(place, "Discount"), line.discount);
      },
    ],
    [
      "chooses a tax",
      async (place, line) => {
        line.gst = [0, 5, 28][roll(3)];
        select(await field(place, "GST"), `${line.gst}`);
      },
    ],
    [
      "ticks Free, or takes it back",
      async (place, line) => {
        line.isFree = !line.isFree;
        press(await field(place, "Free"));
      },
    ],
  ];

  for (let count = 0; count < 60; count++) {
    const [name, step] = steps[bill.lines.length === 0 ? 6 : roll(steps.length)];
    const place = bill.lines.length && roll(bill.lines.length);
    done.push(name);
    await step(place, bill.lines[place]);
    const total = find(".bill-total .money").textContent;
    const tax = find(".bill-sums .sums").textContent.match(/[CI]GST/)?.[0];
    expect([total, tax], done.slice(-6).join(", then ")).toEqual([inr(sumOf(bill)), taxOf(bill)]);
  }
});
