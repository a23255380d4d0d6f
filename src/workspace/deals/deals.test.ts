import { describe, expect, it } from "vitest";
import type { Deal } from "@/store/records/workspace";
import { aProduct } from "@/test/builders";
import { dealOf, dealTotals, milestoneOf, NEW_DEAL, reminderText, splitInThree, standingOf } from "./deals";
import { missingIn, NEW_QUICK_BILL, quickSale, serviceOf } from "./services";

const TODAY = "2026-03-30";
const milestone = (amount: number, paid = false) => ({ id: "m", label: "Design", amount, paid });
const aDeal = (fields: Partial<Deal>): Deal => ({
  id: "d",
  client: "Sri Traders",
  title: "Shop fit-out",
  total: 100_000,
  advance: 25_000,
  status: "open",
  createdDate: TODAY,
  milestones: [],
  ...fields,
});

describe("splitting in three", () => {
  it.each<[string, Partial<Deal>, number[]]>([
    ["what the advance leaves, collected or not", {}, [25_000, 25_000, 25_000]],
    [
      "what paid and unpaid milestones leave",
      { milestones: [milestone(4000, true), milestone(6000)] },
      [21_666, 21_666, 21_668],
    ],
    ["paise", { total: 1000.5, advance: 0 }, [333, 333, 334.5]],
    ["to the paisa", { total: 1000.1, advance: 0.2 }, [333, 333, 333.9]],
    ["₹3, which the computer holds as a little less", { total: 4.1, advance: 1.1 }, [1, 1, 1]],
    ["less than ₹3", { total: 25_002.99 }, [2.99]],
    ["nothing but the computer's dust", { total: 0.8, advance: 0.1, milestones: [milestone(0.7)] }, []],
    ["more planned than agreed", { milestones: [milestone(80_000)] }, []],
  ])("splits %s", (_, fields, amounts) => {
    expect(splitInThree(aDeal(fields), TODAY).map(({ amount }) => amount)).toEqual(amounts);
  });

  it("numbers on from the milestones there are, all due today", () => {
    const thirds = splitInThree(aDeal({ milestones: [milestone(10_000)] }), TODAY);
    expect(thirds.map(({ label, dueDate }) => [label, dueDate])).toEqual(
      [2, 3, 4].map((n) => [`Milestone ${n}`, TODAY]),
    );
  });
});

it.each<[Partial<Deal>, number, number, number]>([
  [{}, 0, 100_000, 0],
  [{ advancePaid: true, milestones: [milestone(21_666, true), milestone(5000)] }, 46_666, 53_334, 47],
  [{ advancePaid: true, milestones: [milestone(90_000, true)] }, 115_000, 0, 100],
  [{ total: 0, advance: 0 }, 0, 0, 0],
])("knows what has come in for a deal, case %#", (fields, received, balance, progress) => {
  expect(standingOf(aDeal(fields))).toEqual({ received, balance, progress });
});

it("counts the money of a closed deal as received, but its balance not as pending", () => {
  const overpaid = aDeal({ milestones: [milestone(110_000, true)] });
  const deals = [aDeal({ advancePaid: true }), aDeal({ advancePaid: true, status: "closed" }), overpaid];
  expect(dealTotals(deals)).toEqual({ open: 2, received: 160_000, pending: 75_000 });
});

it("reminds of the balance", () => {
  expect(reminderText(aDeal({ advancePaid: true }))).toBe(
    'Hi Sri Traders, a balance of ₹75,000 is pending on "Shop fit-out". Please pay at your convenience. Thanks!',
  );
});

it("takes an advance above the total as the total", () => {
  expect(dealOf({ ...NEW_DEAL, total: 5000, advance: 8000 })).toMatchObject({ total: 5000, advance: 5000 });
});

it.each([
  [100.506, 100.51],
  [0.004, 0],
])("books a typed %d as the %d that the screen shows", (amount, booked) => {
  const { total, advance } = dealOf({ ...NEW_DEAL, total: amount, advance: amount });
  expect([
    total,
    advance,
    milestoneOf({ label: "Design", amount, dueDate: TODAY }).amount,
    serviceOf({ name: "Wash", charge: amount, duration: "" }).price,
    quickSale({ ...NEW_QUICK_BILL, amount, date: TODAY, time: "" }, undefined).amount,
  ]).toEqual([booked, booked, booked, booked, booked]);
});

it("bills a service on credit to a named client only, who has a khata to pay it in", () => {
  const bill = { ...NEW_QUICK_BILL, amount: 300, date: TODAY, time: "", mode: "credit" as const };
  const wash = aProduct({ kind: "service", price: 300 });
  const missing = (fields: Partial<typeof NEW_QUICK_BILL>, service?: typeof wash) =>
    missingIn(quickSale({ ...bill, ...fields }, service));
  expect(missing({ client: " " }, wash)).toMatch(/client's name/);
  expect([missing({ client: "Asha" }, wash), missing({ mode: "upi" }, wash), missing({})]).toEqual(["", "", ""]);
});
