import { groupBy, sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { xmlText } from "@/documents/xlsx/xml";
import { nameKey } from "@/store/parties/matching";
import type { Contact } from "@/store/records/parties";
import type { Product } from "@/store/records/stock";
import type { ExportList, OpenBill } from "./exportLists";

const UNITS = "pcs Nos|packet Pkt|box Box|dozen Doz|case Case|bag Bag|kg Kgs|g Gms|l Ltr|ml Ml|m Mtr|ft Ft";
const TALLY_UNITS = new Map(UNITS.split("|").map((pair) => pair.split(" ") as [string, string]));

const OPENING =
  "<ENVELOPE><HEADER><TALLYREQUEST>Import Data</TALLYREQUEST></HEADER><BODY><IMPORTDATA><REQUESTDESC><REPORTNAME>All Masters</REPORTNAME></REQUESTDESC><REQUESTDATA>";
const CLOSING = "</REQUESTDATA></IMPORTDATA></BODY></ENVELOPE>";

/** A list as a file from which Tally creates the same items or ledgers, with their opening balances. */
export function tallyMastersXml(list: ExportList): string {
  const messages = mastersOf(list).map((master) => `<TALLYMESSAGE xmlns:UDF="TallyUDF">${master}</TALLYMESSAGE>`);
  return [OPENING, ...messages, CLOSING, ""].join("\r\n");
}

// In Tally a debit is negative: goods in stock, and what customers owe.
function mastersOf({ kind, recs }: ExportList): string[] {
  switch (kind) {
    case "items":
      return [...[...new Set(recs.map(tallyUnit))].map(unitMaster), ...recs.map(stockItem)];
    case "parties":
      return recs.map((party) => tallyLedger(party, "Sundry Debtors", -(party.balance ?? 0)));
    case "suppliers":
      return recs.map((supplier) => tallyLedger(supplier, "Sundry Creditors", supplier.balance));
    case "bills":
      return [...groupBy(recs, (bill) => nameKey(bill.party)).values()].map(billwiseLedger);
  }
}

const escaped = (text: string) => xmlText(text).replaceAll("&apos;", "'");
const rupees = (amount: number) => roundPaise(amount).toFixed(2);
/** Left out when there is no text. */
const filledElement = (name: string, text: string | undefined) => (text ? `<${name}>${escaped(text)}</${name}>` : "");
const master = (type: string, name: string, ...parts: string[]) =>
  `<${type} NAME="${escaped(name)}" ACTION="Create">${parts.join("")}</${type}>`;
const names = (name: string, alias?: string) =>
  `<NAME.LIST>${filledElement("NAME", name)}${filledElement("NAME", alias)}</NAME.LIST>`;

const tallyUnit = (item: Product) => TALLY_UNITS.get(item.unit ?? "") ?? "Nos";
const unitMaster = (unit: string) =>
  master("UNIT", unit, filledElement("NAME", unit), filledElement("ISSIMPLEUNIT", "Yes"));

function stockItem(item: Product): string {
  const { name, sku, stock, cost } = item;
  const unit = tallyUnit(item);
  const worth =
    cost === undefined
      ? ""
      : filledElement("OPENINGRATE", `${rupees(cost)}/${unit}`) +
        filledElement("OPENINGVALUE", `-${rupees(stock * cost)}`);
  const opening = stock > 0 ? filledElement("OPENINGBALANCE", `${stock} ${unit}`) + worth : "";
  return master("STOCKITEM", name, names(name, sku), "<PARENT/>", filledElement("BASEUNITS", unit), opening);
}

function tallyLedger(party: Omit<Contact, "id">, group: string, opening: number | undefined, allocations = ""): string {
  const { name, address, phone, email, gstin } = party;
  return master(
    "LEDGER",
    name,
    names(name),
    filledElement("PARENT", group),
    filledElement("ISBILLWISEON", "Yes"),
    address ? `<ADDRESS.LIST TYPE="String">${filledElement("ADDRESS", address)}</ADDRESS.LIST>` : "",
    filledElement("LEDGERMOBILE", phone),
    filledElement("EMAIL", email),
    gstin ? filledElement("PARTYGSTIN", gstin) + filledElement("GSTREGISTRATIONTYPE", "Regular") : "",
    opening === undefined ? "" : filledElement("OPENINGBALANCE", rupees(opening)),
    allocations,
  );
}

function billwiseLedger(bills: OpenBill[]): string {
  const allocations = bills.map(({ billNo, date, amount }, place) =>
    [
      "<BILLALLOCATIONS.LIST>",
      filledElement("NAME", billNo || `Opening ${place + 1}`),
      filledElement("BILLDATE", date.replaceAll("-", "")),
      filledElement("OPENINGBALANCE", rupees(-amount)),
      filledElement("BILLTYPE", "New Ref"),
      "</BILLALLOCATIONS.LIST>",
    ].join(""),
  );
  const owed = sumOf(bills, (bill) => bill.amount);
  return tallyLedger({ name: bills[0].party, phone: bills[0].phone }, "Sundry Debtors", -owed, allocations.join(""));
}
