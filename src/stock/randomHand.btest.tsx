import type { ReactNode } from "react";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { inr } from "@/base/money";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { dice } from "@/test/dice";
import { draw } from "@/test/draw";
import { contacts, GOODS, type Line, lineSteps, PARTIES, type PartyOfList, products, sellingPrice, sumOf, unitPrice } from "@/test/randomHand/goods"; // prettier-ignore
import { find, labelled, leave, play, select, type Step, type } from "@/test/randomHand/hand";
import { OrderForm } from "./orders/OrderForm";
import { blankBill } from "./purchases/billForm";
import { PurchaseForm } from "./purchases/PurchaseForm";

type Roll = (sides: number) => number;

interface Played {
  lines: Line[];
  isTrade: () => boolean;
  steps?: Step<Line>[];
  total: () => number;
}

async function playForm(form: ReactNode, roll: Roll, { lines, isTrade, steps = [], total }: Played) {
  await page.viewport(1366, 768);
  useBiz.setState({ business: { ...EMPTY_BUSINESS, gstin: "27AAAPN0000A1ZU" }, products, contacts, sales: [] });
  draw(form);
  await play({
    roll,
    steps: [...lineSteps(lines, roll, isTrade), ...steps],
    lines,
    check: (story) => expect(find(".bill-total .money").textContent, story).toBe(inr(total())),
  });
}

it.each([1, 2])("books an order at this party's prices after every step of a random hand: %i", async (seed) => {
  const roll = dice(seed).below;
  const lines: Line[] = [];
  let buyer: PartyOfList | undefined;
  const choose = (id: string) => select(labelled("Party *"), id);
  const typeNew = (name: string) => {
    choose("+");
    type(labelled("Party name *"), name);
    leave();
  };
  const steps: Step<Line>[] = [
    ["chooses a party", () => choose((buyer = PARTIES[roll(3)]).name)],
    ["types a party's name as a new one", () => typeNew((buyer = PARTIES[roll(3)]).name.toUpperCase())],
    [
      "types a new party",
      () => {
        buyer = undefined;
        typeNew("Mohan");
      },
    ],
  ];
  const total = () =>
    sumOf(lines, (line) => ({
      rate: unitPrice(line, (item, pieces) => sellingPrice(item, pieces, buyer)),
      discount: (gross) => (gross * (buyer?.percent ?? 0)) / 100,
    }));
  const isTrade = () => buyer?.list === 1;
  await playForm(<OrderForm parties={contacts} onClose={() => {}} />, roll, { lines, isTrade, steps, total });
});

it("enters a purchase at cost after every step of a random hand", async () => {
  const roll = dice(3).below;
  const lines: Line[] = [];
  const habits = { paidMode: "cash", godownId: "" } as const;
  const form = <PurchaseForm start={blankBill()} habits={habits} onHabits={() => {}} onClose={() => {}} />;
  const total = () =>
    sumOf(lines, (line) => ({ rate: unitPrice(line, (item) => GOODS[item].cost), discount: () => 0 }));
  await playForm(form, roll, { lines, isTrade: () => true, total });
});
