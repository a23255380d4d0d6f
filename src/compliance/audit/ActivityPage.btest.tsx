/*
 * Browser tests that draw the activity page over the real store, with only the server call, the
 * disk and the file download replaced. They check where entries come from, who sees them, how an
 * undo runs from the question to the toast, and how filters bear on the list and the export. Each
 * test sets the store first and then calls show, because the page reads the session and asks the
 * server as soon as it opens.
 */
import { MemoryRouter } from "react-router";
import { beforeEach, expect, it, onTestFinished, vi } from "vitest";
import { page } from "vitest/browser";
import { Toaster } from "@/kit/Toaster";
import type { AuditEntry } from "@/store/records/activity";
import { platform, useBiz } from "@/store/useBiz";
import { anEntry, anInvoice, aPayment, aSale } from "@/test/builders";
import { draw } from "@/test/draw";
import { ActivityPage } from "./ActivityPage";
import "@/kit/tokens.css";
import "@/kit/kit.css";

/**
 * Taken before any test has run, so that the records which one test puts in the store can be set
 * back for the next.
 */
const initial = useBiz.getState();
// The later keys win over the initial state: an owner is signed in, and every write counts as
// stored at once unless a test replaces whenStored.
beforeEach(() => useBiz.setState({ ...initial, session: { kind: "owner" }, whenStored: async () => true }));

/** Shows the page beside a server that holds these entries. */
function show(auditLogs: AuditEntry[], logs: AuditEntry[] = []) {
  // A mock, so that a test can count the requests or change the answer later on.
  const server = vi.fn(async () => ({ logs, total: logs.length }));
  useBiz.setState({ auditLogs, fetchServerAuditLogs: server });
  draw(
    <MemoryRouter>
      <ActivityPage />
      <Toaster />
    </MemoryRouter>,
  );
  return server;
}
/**
 * The exact match keeps "Undo" apart from "Undo entry", the button that confirms in the dialog.
 */
const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
const rows = page.getByRole("list", { name: "Activity Ledger" }).getByRole("listitem");
const sees = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();
/**
 * The ids must differ, since entries are looked up by id and the rows are keyed by it.
 */
const many = (count: number) => Array.from({ length: count }, (_, n) => anEntry({ id: `aud${n}` }));

it("follows a full log at once, and asks the server only on opening, by Refresh and for another business", async () => {
  // The server's one entry is not among the thousand on the device, so the merged list holds 1001.
  const server = show(many(1000), [anEntry({ id: "far", summary: "Sold on the phone" })]);
  await sees("Activity Ledger (1001)");
  useBiz.getState().addAuditLog(anEntry({ id: "now", summary: "Just now sold" }));
  await expect.element(rows.first()).toHaveTextContent("Just now sold");
  // The new entry reached the list through the store alone: there is still just the one request
  // made on opening.
  expect(server.mock.calls).toEqual([[{ limit: 120 }]]);

  await button("Refresh").click();
  await expect.poll(() => server.mock.calls.length).toBe(2);
  // A promise that never settles holds the page in its loading state, so the disabled button can
  // be seen without a race.
  server.mockReturnValue(new Promise(() => {}));
  // Another business id mounts the log anew. The count of 2 shows that the "far" entry was
  // dropped, and the third request is the one for the new business.
  useBiz.setState({ activeBizId: "other", auditLogs: many(2) });
  await sees("Activity Ledger (2)");
  await expect.element(button("Refresh")).toBeDisabled();
  expect(server).toHaveBeenCalledTimes(3);
});

it("shows staff no entry, and does not ask the server", async () => {
  // Even staff who hold both the "audit" and the "undo" permission are shown no entries.
  useBiz.setState({ session: { kind: "staff", staffId: "s1", name: "Bablu", perms: ["audit", "undo"] } });
  const server = show(many(1));
  await sees("Back to home");
  expect(rows.elements()).toEqual([]);
  expect(server).not.toHaveBeenCalled();
});

it("undoes by the device's copy of an entry, and says so only when that is on the disk", async () => {
  // Filled in when the page calls whenStored, which lets the test decide when the write reaches
  // the disk.
  let reachDisk!: (isStored: boolean) => void;
  const sales = [aSale({ id: "sale1", mode: "credit", payments: [aPayment({ id: "pay1" })] })];
  useBiz.setState({ sales, whenStored: () => new Promise((resolve) => (reachDisk = resolve)) });
  const sent = anEntry({ action: "sale.payment", summary: "Received ₹180" });
  // The server's copy of the same entry has no undo data. Undoing works only if the device's copy
  // is the one that is used.
  show([{ ...sent, undo: { paymentId: "pay1" } }], [sent]);
  await button(/^Received ₹180/).click();
  await button("Undo").click();
  await button("Undo entry").click();
  // The store changes at once, while the dialog stays open and no toast shows until the disk has
  // answered.
  expect(useBiz.getState().sales[0]?.payments).toEqual([]);
  await expect.element(page.getByRole("alertdialog")).toBeVisible();
  expect(page.getByText("Entry undone").elements()).toEqual([]);

  reachDisk(true);
  await sees("Entry undone");
  // The undo is logged as an entry of its own and stands first, with the undone one below it.
  await expect.element(rows.first()).toHaveTextContent("Undid: Received ₹180");
  await expect.element(rows.last()).toHaveTextContent(/^Received ₹180Undone.*Undone · /);
  expect(button("Undo").elements()).toEqual([]);
});

it("warns of the payments, and refuses an entry that was made on another device", async () => {
  useBiz.setState({ sales: [aSale({ id: "sale1", payments: [aPayment()] })] });
  // The entry comes from the server only, so the device has nothing by which to reverse it.
  show([], [anEntry()]);
  await button(/^Recorded a sale/).click();
  await button("Undo").click();
  await sees(/^Recorded a sale It is reversed .* before it\. Payments received against this bill are removed too\.$/);
  await button("Undo entry").click();
  await sees("This record is no longer in the app (deleted, or made on another device).");
  expect(page.getByRole("alertdialog").elements()).toEqual([]);
  // A refused undo leaves the sale as it was.
  expect(useBiz.getState().sales).toHaveLength(1);
});

it("says into whose khata a sale goes back when the invoice that billed it to another party is undone", async () => {
  // The sale now stands under the invoice's customer, while beforeInvoice keeps the one it had
  // before, which the question must name.
  const billed = { invoiceId: "i1", customer: "Sri Traders", beforeInvoice: { customer: "Asha" } };
  const invoices = [anInvoice({ id: "i1", saleId: "s1", paidAmount: 300 })];
  useBiz.setState({ invoices, sales: [aSale({ id: "s1", mode: "credit", ...billed })] });
  show([anEntry({ action: "invoice.create", entityId: "i1", summary: "Generated invoice" })]);
  await button(/^Generated invoice/).click();
  await button("Undo").click();
  await sees(/before it\. The sale then goes back to the khata of Asha, with the ₹300 received for it\.$/);
});

it("traces one operation, and exports all that was found, not only the rows shown", async () => {
  const download = vi.spyOn(platform.files, "download").mockReturnValue();
  onTestFinished(() => download.mockRestore());
  // 35 entries share one operation and one stands alone, 36 in all, so both lists are longer than
  // the 30 rows first shown.
  show([...many(35).map((entry) => ({ ...entry, correlationId: "op_1" })), anEntry({ id: "alone" })]);
  await rows.first().getByRole("button").click();
  await button("Trace").click();
  await expect.element(button("Show more records (30 of 35)")).toBeVisible();
  await button("Export CSV").click();
  // One line more than the 35 traced entries, which proves that the export is not cut to the 30
  // rows on show.
  expect((download.mock.calls[0]![1] as string).split("\n")).toHaveLength(36);

  // The trace is still in force, and no entry passes both it and this module.
  await button("Inventory").click();
  await expect.element(button("Export CSV")).toBeDisabled();
  await button("Clear all filters").click();
  await button("Show more records (30 of 36)").click();
  expect(rows.elements()).toHaveLength(36);
});
