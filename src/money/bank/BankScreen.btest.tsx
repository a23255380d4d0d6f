import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { addDays, fmtDate, todayISO } from "@/base/dates";
import { Toaster } from "@/kit/Toaster";
import type { Payment } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { aParty, aPayment } from "@/test/builders";
import { draw } from "@/test/draw";
import { BankScreen } from "./BankScreen";

const today = todayISO();
const cheque = (no: string, amount: number, date = today) =>
  aPayment({ id: no, date: today, amount, mode: "cheque", cheque: { no, date, status: "pending" } });
const payments = () => useBiz.getState().contacts[0].openingPayments!;
const button = (name: string) => page.getByRole("button", { name, exact: true });
const action = (no: string, name: string) =>
  page
    .getByRole("article")
    .filter({ hasText: `Chq ${no}` })
    .getByRole("button", { name });
const shown = (text: string) => expect.element(page.getByText(text)).toBeVisible();
const pick = (name: string, ...lines: string[]) =>
  userEvent.upload(document.querySelector("input[type=file]")!, new File([lines.join("\n")], name));

function open(openingPayments: Payment[]) {
  useBiz.setState({ contacts: [aParty({ openingPayments })], whenStored: async () => true });
  draw(
    <MemoryRouter>
      <BankScreen />
      <Toaster />
    </MemoryRouter>,
  );
}

it("clears one cheque for a double click, and none before its date", async () => {
  open([cheque("101", 500), cheque("102", 500), cheque("103", 500, addDays(today, 1))]);
  await expect.element(action("103", "Cleared")).toBeDisabled();
  await action("101", "Cleared").dblClick({ delay: 60 });
  await shown("Cheque 101 marked cleared.");
  expect(payments().map((paid) => paid.cheque?.status)).toEqual(["cleared", "pending", "pending"]);
});

it("says so when the cheque has bounced elsewhere while the question stood", async () => {
  open([cheque("101", 500)]);
  await action("101", "Bounced").click();
  useBiz.getState().setChequeStatus("101", "bounced", "2026-03-01");
  await button("Mark bounced").click();
  await shown("This cheque is gone or has bounced already.");
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
  await expect.element(page.getByText("marked bounced")).not.toBeInTheDocument();
  expect(payments()[0].cheque?.on).toBe("2026-03-01");
});

it("matches a statement, takes a choice by hand among many, and changes the books only on saving", async () => {
  const old = Array.from({ length: 30 }, (_, back) =>
    aPayment({ id: `old${back}`, date: addDays(today, -20 - back), amount: 700, mode: "upi" }),
  );
  open([cheque("004512", 500, addDays(today, 2)), ...old]);
  await page.getByRole("tab", { name: "Match bank statement" }).click();
  const lines = [`${today},CLG,0004512,500`, `${today},<b>UPI</b>,412345678901,700`, `${today},,,-9`];
  await pick("march.csv", "Date,Narration,Chq No,Amount", ...lines);
  await shown(`march.csv · ${fmtDate(today)} to ${fmtDate(today)} · 1 of 3 matched`);
  await shown("<b>UPI</b>");
  await expect.element(page.getByText("No. ")).toHaveTextContent(`${fmtDate(today)} · No. 4512`);
  await expect.element(page.getByLabelText(`Match for ${fmtDate(today)}`)).toHaveDisplayValue("Not in books");

  const choice = page.getByLabelText("Match for <b>UPI</b>");
  choice.element().focus();
  await choice.selectOptions("old29");
  await shown("In the books, not in this statement (29)");
  expect(payments().filter((paid) => paid.bankDate)).toEqual([]);

  await button("Save 2 matches").click();
  await shown("2 entries marked as in the bank.");
  await shown("Not yet seen in the bank (29)");
  expect(payments().filter((paid) => paid.bankDate)).toMatchObject([
    { id: "004512", bankDate: today, cheque: { status: "cleared", on: today } },
    { id: "old29", bankDate: today },
  ]);

  await pick("again.csv", "Date,Narration,Credit", `${today},CLG 4512,500`, `${today},NEFT,800`);
  await expect.element(page.getByLabelText("Match for CLG 4512")).toHaveDisplayValue("Already in the books");
  await expect.element(page.getByLabelText("Match for NEFT")).toHaveDisplayValue("Not in books");
});

it("gives money of a customer who never paid through the bank before to nobody else", async () => {
  open([aPayment({ id: "upi", date: today, amount: 700, mode: "upi" })]);
  useBiz.setState(({ contacts }) => ({ contacts: [...contacts, aParty({ id: "singh", name: "Singh and Sons" })] }));
  await page.getByRole("tab", { name: "Match bank statement" }).click();
  await pick("march.csv", "Date,Narration,Amount", `${today},NEFT SINGH AND SONS,700`, `${today},RENT,-9`);
  await expect.element(button("Save 0 matches")).toBeDisabled();
});

it("tells two parties of one name apart", async () => {
  const phones = ["9800000001", "9800000002"];
  open([]);
  useBiz.setState({
    contacts: phones.map((phone) =>
      aParty({ id: phone, phone, openingPayments: [aPayment({ id: phone, date: today, amount: 700, mode: "upi" })] }),
    ),
  });
  await page.getByRole("tab", { name: "Match bank statement" }).click();
  await expect.element(page.getByRole("listitem").filter({ hasText: `Sri Traders · ${phones[1]}` })).toBeVisible();
  await pick("march.csv", "Date,Narration,Amount", `${today},SRI TRADERS,700`, `${today},RENT,-9`);
  const choice = page.getByLabelText("Match for SRI TRADERS");
  await expect.element(choice).toHaveDisplayValue("Not matched");
  await choice.selectOptions(phones[1]);
  await expect.element(choice).toHaveDisplayValue(`Sri Traders · ${phones[1]} · UPI · ${fmtDate(today)}`);
});

it("says of a bounced cheque that the bank returned it, and offers no way to clear it", async () => {
  open([cheque("004512", 500)]);
  await page.getByRole("tab", { name: "Match bank statement" }).click();
  await pick("march.csv", "Date,Narration,Chq No,Amount", `${today},CLG,4512,500`, `${today},CHQ RTN,004512,-500`);
  await expect.element(page.getByText("Returned by the bank")).toHaveLength(2);
  await expect.element(page.getByText("No. 4512")).toHaveLength(2);
  await expect.element(page.getByLabelText("Match for")).not.toBeInTheDocument();
  await expect.element(button("Save 0 matches")).toBeDisabled();
});

it("names a cheque that comes back after it was cleared, and keeps it in sight until it is marked as bounced", async () => {
  const day = addDays(today, -5);
  const cleared = { ...cheque("004512", 500, day), bankDate: day };
  open([
    { ...cleared, cheque: { no: "004512", date: day, status: "cleared", on: day } },
    aPayment({ id: "upi", date: today, amount: 700, mode: "upi" }),
  ]);
  await page.getByRole("tab", { name: "Match bank statement" }).click();
  await pick("march.csv", "Date,Narration,Amount", `${today},CHQ RTN FUNDS INSUFFICIENT,-500`, `${today},UPI,700`);
  await shown("Returned by the bank: Sri Traders, cheque 004512. Still paid in your books.");
  await button("Save 1 match").click();
  await shown("1 entry marked as in the bank.");
  await shown("Bounced, but still paid in your books (1)");
  await action("004512", "Bounced").click();
  await button("Mark bounced").click();
  await shown("Cheque 004512 marked bounced.");
  await expect.element(page.getByText("still paid in your books")).not.toBeInTheDocument();
  expect(payments()[0].cheque?.status).toBe("bounced");
});

it("clears no cheque by itself where the balance breaks, and names that line", async () => {
  open([cheque("101", 500), aPayment({ id: "upi", date: today, amount: 700, mode: "upi" })]);
  await page.getByRole("tab", { name: "Match bank statement" }).click();
  const lines = [`${today},CLG 101,,500,500`, `${today},UPI,,700,9000`];
  await pick("march.csv", "Date,Narration,Debit,Credit,Balance", ...lines);
  await shown(`From here on the balance does not add up: ${fmtDate(today)}, UPI. So no cheque is matched by itself.`);
  await expect.element(button("Save 1 match")).toBeEnabled();
  await page.getByLabelText("Match for CLG 101").selectOptions("101");
  await expect.element(button("Save 2 matches")).toBeEnabled();
});

it("asks what nothing in the file shows before it matches, and leaves no lines of it when the next is refused", async () => {
  open([cheque("101", 500)]);
  await page.getByRole("tab", { name: "Match bank statement" }).click();
  await pick("march.csv", "Date,Narration,Amount", `${today},CLG 101,500`);
  await shown("Nothing in this file shows what came in and what went out. Did all of it come in?");
  await expect.element(button("Save 1 match")).not.toBeInTheDocument();
  await button("Yes").click();
  await expect.element(button("Save 1 match")).toBeVisible();
  await pick("april.xlsx", "PK\x03\x04");
  await shown("This needs a CSV file.");
  await expect.element(button("Save 1 match")).not.toBeInTheDocument();
});

it("calls nothing missing that only the owner sees, but what a file for the accountant lacks of it", async () => {
  open([aPayment({ date: today, amount: 100, mode: "tds" })]);
  useBiz.setState({ session: { kind: "staff", staffId: "st1", name: "Ravi", perms: ["sales"] } });
  await page.getByRole("tab", { name: "Match bank statement" }).click();
  await pick("march.csv", "Date,Narration,Amount", `${today},Akash Mills,-900`, `${today},UPI,700`);
  await expect.element(page.getByLabelText("Match for Akash Mills")).toHaveDisplayValue("Only the owner sees this");
  await expect.element(page.getByLabelText("Match for UPI")).toHaveDisplayValue("Not in books");

  await page.getByRole("tab", { name: "TDS" }).click();
  await shown("You deducted");
  await shown("Only the owner sees this");
  await expect.element(page.getByText("TDS you deducted from suppliers")).not.toBeInTheDocument();
  await button("CSV for CA").click();
  await shown("Saved. The TDS that the owner deducted is missing: only the owner can save it.");
  useBiz.setState({ session: null });
});
