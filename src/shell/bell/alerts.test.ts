import { expect, it } from "vitest";
import { t } from "@/language/dictionary";
import { EMPTY_STATE } from "@/store/records/document";
import { aParty, aProduct, aSale } from "@/test/builders";
import type { Session } from "@/store/session/sessionFields";
import { type AlertRecords, alertsOf } from "./alerts";

const today = "2026-07-17";
const seen = (records: Partial<AlertRecords>, session: Session = { kind: "owner" }) =>
  alertsOf({ ...EMPTY_STATE, ...records }, session, today, (key) => t("en", key)).map(
    ({ urgent, title, sub }) => `${urgent ? "red" : "amber"} | ${title} | ${sub}`,
  );

it("gathers what needs the owner", () => {
  const low = (name: string, stock: number) => aProduct({ name, stock, lowAt: 2 });
  const asset = { id: "v1", name: "Tempo", category: "vehicle", cost: 1, boughtOn: today, status: "active" as const };
  const bill = { id: "r1", label: "Rent", amount: 500, category: "Rent", freq: "weekly" as const, active: true };

  expect(seen({ products: [low("Dal", 0)] })).toEqual(["red | 1 item running low: Dal | Dal — 0 left"]);
  expect(seen({ products: [low("Dal", 1), low("Tea", 2), low("Rice", 1), low("Soap", 3)] })).toEqual([
    "amber | 3 items running low | Dal — 1 left, Tea — 2 left",
  ]);
  expect(
    seen({
      contacts: [aParty()],
      sales: [
        aSale({ mode: "credit", amount: 1000, date: "2026-07-12" }),
        aSale({ mode: "credit", amount: 80, date: "2026-07-03" }),
        aSale({ mode: "credit", amount: 60, customer: "Sri", custPhone: "+91 98000 00147" }),
        aSale({ mode: "credit", amount: 40, customer: "Ganesh Stores" }),
        aSale({ mode: "cash" }),
      ],
      attendance: [{ id: "at1", staffId: "s1", date: today, status: "absent" }],
      recurring: [
        { ...bill, weekday: 4 },
        { ...bill, weekday: 5 },
      ],
      assets: [
        {
          ...asset,
          due: { insurance: today, puc: "2026-07-14", service: "2026-07-20", warranty: "2026-08-20" },
        } as never,
      ],
    }),
  ).toEqual([
    "amber | ₹1,180 unpaid credit | 2 customers are waiting to pay. Oldest is 3 Jul 2026.",
    "red | Rent · ₹500 | Overdue since 16 Jul 2026",
    "amber | Rent · ₹500 | Due 17 Jul 2026",
    "red | Tempo · PUC renewal | 3 days overdue",
    "amber | Tempo · Insurance renewal | today",
    "amber | Tempo · Next service | 20 Jul 2026 · in 3 days",
  ]);
});

it("tells a staff member nothing of pages that are closed to him", () => {
  const records = {
    sales: [aSale({ mode: "credit", amount: 1000, date: "2026-07-12" })],
    attendance: [{ id: "at1", staffId: "s1", date: today, status: "absent" as const }],
    staff: [{ id: "s1", name: "Ravi", status: "active" as const }],
  };
  const asStaff = (...perms: string[]) => seen(records, { kind: "staff", staffId: "s1", name: "Bablu", perms });
  expect(asStaff("calculator")).toEqual([]);
  expect(asStaff("attendance")).toEqual(["red | 1 person is absent today | 17 Jul 2026"]);
  expect(asStaff("sales")).toHaveLength(1);
});
