import { expect, it } from "vitest";
import type { OpdToken } from "@/store/records/clinic";
import { collections, queueRows, todaysQueue, vitalsChips } from "./todaysQueue";

const TODAY = "2026-07-10";
const aToken = (tokenNo: number, more: Partial<OpdToken> = {}): OpdToken => ({
  id: `Q${tokenNo}`,
  tokenNo,
  patientName: "Lata",
  date: TODAY,
  status: "waiting",
  ...more,
});
const numbers = (tokens: OpdToken[]) => tokens.map((token) => token.tokenNo);

it("lists today's tokens and those without a date by the name on record, and counts pending fees too", () => {
  const queue = todaysQueue(
    [
      aToken(9, { date: "2026-07-09", fee: 900 }),
      aToken(112, { fee: 0.1, feePaid: true, status: "completed" }),
      aToken(12, { date: undefined, fee: 300.2 }),
      aToken(3, { patientId: "P3", patientName: "Imraan", patientPhone: "98120", fee: 0 }),
      aToken(4, { status: "in-consultation" }),
    ],
    TODAY,
    new Map([["P3", { id: "P3", name: "Imran", phone: "98999" }]]),
  );
  expect(Object.values(queue).map(numbers)).toEqual([[112, 12, 3, 4], [12, 3], [4], [112]]);
  expect(collections(queue.all, 500)).toBe(800.3);
  expect(numbers(queueRows(queue.all, "12", "centre"))).toEqual([112, 12, 3]);
  expect(numbers(queueRows(queue.all, "12", "opd"))).toEqual([3, 12, 112]);
  expect(numbers(queueRows(queue.all, " iMR ", "opd"))).toEqual([3]);
});

it.each([
  [
    { bp: "130/95", pulse: 0, temp: 101.9, spo2: 89, rbs: 250 },
    "opd",
    ["BP: 130/95!", "101.9°F", "SpO2: 89%!", "RBS: 250 mg/dL"],
  ],
  [
    { bp: "85/55", pulse: 72, temp: 102, spo2: 92, rbs: 250 },
    "centre",
    ["BP: 85/55", "HR: 72 bpm", "SpO2: 92%", "102°F!"],
  ],
  [{ temp: 98.6, weight: 12.5 }, "centre", ["98.6°F", "Weight: 12.5 kg"]],
] as const)("shows %j in the %s queue", (vitals, variant, chips) =>
  expect(vitalsChips(vitals, variant).map(({ text, alarms }) => (alarms ? `${text}!` : text))).toEqual(chips),
);
