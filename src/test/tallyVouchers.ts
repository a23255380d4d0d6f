/** Each voucher of a Tally file in one line: "Sales INV-0003 (narration): Ravi -210.00, Sales 200.00, …". */
export function vouchersIn(xml: string): string[] {
  return [...xml.matchAll(/<VOUCHER .*?<\/VOUCHER>/gs)].map(([voucher]) => {
    const all = (name: string) => [...voucher.matchAll(new RegExp(`<${name}>(.*?)<`, "gs"))].map(([, text]) => text);
    const [[type], [no], [narration], amounts] = ["VOUCHERTYPENAME", "VOUCHERNUMBER", "NARRATION", "AMOUNT"].map(all);
    const entries = all("LEDGERNAME").map((ledger, place) => `${ledger} ${amounts[place]}`);
    return `${type} ${no}${narration && ` (${narration})`}: ${entries.join(", ")}`;
  });
}
