import { addDays, weekdayOf } from "@/base/dates";
import type { AttendanceStatus, LeaveType } from "@/store/records/staff";
import { NO_MARKS } from "@/store/staff/markIndex";
import { payrollOf } from "@/store/staff/payroll";
import { anyOf, inTurn, listOf, type Shop } from "./shop";
import { aMember } from "./staff";

const FIRST_NAMES = ["Amit", "Pooja", "Salim", "Kavita", "Nilesh", "Rekha", "Joseph", "Lata", "Harpreet", "Mangesh"];
const FAMILIES = ["Pawar", "Shaikh", "Jadhav", "Das", "Kamble", "Yadav", "More", "Gill", "Naik", "Bose", "Thorat"];
const MARKS: AttendanceStatus[] = ["half", "leave", "absent", ...listOf(22, () => "present" as const)];
const LEAVES: LeaveType[] = ["casual", "casual", "sick", "earned", "emergency", "unpaid"];

/** Grows the staff to a team that is marked on every working day before today, and paid for every month that is over. */
export function keepTeam(shop: Shop, size: number, days: number) {
  const { books, today } = shop;
  for (let at = books.staff.length; at < size; at++)
    books.staff.push(aMember(shop, `${inTurn(FIRST_NAMES, at)} ${inTurn(FAMILIES, at)}`, at));

  let tallies = books.staff.map(() => ({ ...NO_MARKS }));
  for (let date = addDays(today, 1 - days); date < today; date = addDays(date, 1)) {
    if (weekdayOf(date) !== 0)
      books.staff.forEach(({ id: staffId }, at) => {
        const status = anyOf(shop, MARKS);
        books.attendance.push({ id: shop.id("att"), staffId, date, status });
        tallies[at][status]++;
        if (shop.roll(38) === 0) askForLeave(shop, staffId, date);
        if (shop.roll(100) === 0) giveAdvance(shop, staffId, date);
      });
    if (!addDays(date, 1).endsWith("-01")) continue;
    paySalaries(shop, date, tallies);
    tallies = tallies.map(() => ({ ...NO_MARKS }));
  }
  books.leaveRequests.reverse();
}

function askForLeave(shop: Shop, staffId: string, appliedOn: string) {
  const startDate = addDays(appliedOn, 3);
  const status = startDate >= shop.today ? "pending" : shop.roll(6) > 0 ? "approved" : "rejected";
  shop.books.leaveRequests.push({
    id: shop.id("lv"),
    staffId,
    type: anyOf(shop, LEAVES),
    startDate,
    endDate: addDays(startDate, shop.roll(3)),
    reason: anyOf(shop, ["Fever", "A wedding in the village", "Work at the bank"]),
    status,
    appliedOn,
    ...(status !== "pending" && { decidedBy: "", decidedOn: addDays(appliedOn, 1) }),
    ...(status === "rejected" && { remark: "Busy season" }),
  });
}

function giveAdvance(shop: Shop, staffId: string, date: string) {
  const [amount, note] = [500 * (1 + shop.roll(6)), anyOf(shop, ["", "Medical", "Festival"])];
  shop.books.advances.push({ id: shop.id("adv"), staffId, date, amount, note, adjusted: false });
}

function paySalaries(shop: Shop, paidDate: string, tallies: (typeof NO_MARKS)[]) {
  const { books } = shop;
  const month = paidDate.slice(0, 7);
  const marks = new Map(books.staff.map(({ id }, at) => [id, tallies[at]]));
  for (const { member, next } of payrollOf(books, month, marks).rows) {
    const payment = { ...next, id: shop.id("sal"), paidDate, paidMode: "UPI" };
    books.salaries.push({ id: shop.id("sal"), staffId: member.id, month, payments: [payment] });
  }
}
