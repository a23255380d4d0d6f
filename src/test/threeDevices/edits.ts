import { monthISO, todayISO } from "@/base/dates";
import { awaitsPay, payrollOf } from "@/store/staff/payroll";
import { aParty, aProduct } from "../builders";
import { aGodown, aQty, type Day } from "../tradingDay/day";
import { type STEPS, onAny } from "../tradingDay/steps";

const onItem = (step: Parameters<typeof onAny<{ id: string }>>[1]) => onAny(({ get }) => get().products, step);

const onMember = (step: (staffId: string, day: Day) => void) =>
  onAny(
    ({ get }) => get().staff,
    ({ id }, day) => step(id, day),
  );

/** What is done beside the trade, and how often compared with its steps. */
export const EDITS: typeof STEPS = [
  ["new price", 2, onItem(({ id }, { get, below }) => get().updateProduct(id, { price: 1 + below(500) }))],
  ["new cost", 1, onItem(({ id }, { get, below }) => get().updateProduct(id, { cost: 1 + below(400) }))],
  ["new item", 1, ({ get, below }) => get().addProduct(aProduct({ name: `Tea ${below(99)}`, stock: below(30) }))],
  [
    "delivery",
    2,
    onItem(({ id }, day) => day.get().adjustStock(id, aQty(day), "restock", "", day.pick(["B1", "B3"]), aGodown(day))),
  ],
  [
    "delete an item",
    2,
    // Services stay, so that there is always something to sell.
    onAny(
      ({ get }) => get().products.filter(({ kind }) => kind === "product"),
      ({ id }, { get }) => get().deleteProduct(id),
    ),
  ],
  [
    "new party",
    1,
    ({ get, below }) => {
      const { id: _, ...party } = aParty({ name: `Party ${below(99)}`, phone: "", openingBalance: below(3) * 100 });
      get().crmAdd("contacts", party);
    },
  ],
  [
    "new phone",
    1,
    onAny(
      ({ get }) => get().contacts,
      ({ id }, { get, pick }) => get().crmUpdate("contacts", id, { phone: pick(["", "9822222222", "9833333333"]) }),
    ),
  ],
  [
    "delete a party",
    1,
    // While old udhar hangs on a party, the page does not offer it.
    onAny(
      ({ get }) => get().contacts.filter((party) => !party.openingBalance && !party.openingPayments?.length),
      ({ id }, { get }) => get().crmDelete("contacts", id),
    ),
  ],
  ["rename a godown", 1, (day) => day.get().saveGodown(`Room ${day.below(9)}`, day.pick(["shop", "yard"]))],
  ["delete a godown", 1, (day) => void day.get().deleteGodown(day.pick(["shop", "yard"]))],
  [
    "remove a payment",
    2,
    onAny(
      ({ get }) => get().sales.filter(({ payments }) => payments?.length),
      ({ id, payments = [] }, { get, pick }) => get().removeSalePayment(id, pick(payments).id),
    ),
  ],
  [
    "profile",
    2,
    ({ get, pick, below }) => {
      const isOwner = get().session?.kind === "owner";
      get().setBusiness({ [pick(["city", "phone", isOwner ? "smtpPass" : "owner"])]: `${below(99)}` });
    },
  ],
  [
    "mark a day",
    2,
    onMember((staffId, { get, pick }) => get().addAttendance(staffId, todayISO(), pick(["present", "half", "leave"]))),
  ],
  ["give an advance", 1, onMember((staffId, { get, below }) => get().addAdvance(staffId, 100 + below(900)))],
  [
    "pay wages",
    3,
    onMember((staffId, { get, books, pick }) => {
      const month = monthISO();
      const { rows } = payrollOf(get(), month, books.marks.inMonth(get().attendance, month));
      const row = rows.find(({ member }) => member.id === staffId);
      const paidBy = { paidDate: todayISO(), paidMode: pick(["Cash", "UPI"]) };
      if (row && awaitsPay(row)) get().paySalary({ staffId, month, ...row.next, ...paidBy });
    }),
  ],
  ["numbering", 1, ({ get, pick }) => get().setInvoicePrefs(pick([{ prefix: "S/" }, { pad: 5 }, { pad: 3 }]))],
  ["link entry", 1, ({ get, below }) => get().markLinkEntries([`entry${below(5)}`])],
];
