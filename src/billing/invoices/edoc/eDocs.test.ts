import { describe, expect, it } from "vitest";
import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import { anInvoice } from "@/test/builders";
import { DAL, PUNE_BUYER, PUNE_SELLER, SOAP, SURAT_BUYER } from "@/test/taxMonth";
import { checkEDoc } from "./checks";
import { einvJson } from "./einvJson";
import { ewbJson } from "./ewbJson";
import { checkPasteBack } from "./pasteBack";
import { knownTransport, pinIn, type EDocMode, type TransportDetails } from "./transport";

const TODAY = "2026-07-20";
// Billed to Gujarat and delivered in the seller's own state.
const INVOICE = anInvoice({
  no: "INV/26-27/0001",
  billGstin: SURAT_BUYER,
  placeOfSupply: "27",
  billAddress: "Ring Road,\n Surat 395002",
  shipTo: "Gate 4, Nashik 422001",
  items: [
    { ...DAL, hsn: "071360", qty: 10.5, unit: "KG", discount: 50 },
    { ...SOAP, hsn: "340111", desc: "Lime", qty: 50, unit: "litre", rate: 1000, cessRate: 1 },
  ],
  shipping: 40.4,
  roundOff: true,
});
const TRANSPORT: TransportDetails = {
  ...knownTransport(INVOICE, PUNE_SELLER),
  toPlace: "Nashik",
  buyerPlace: "Surat",
  distance: 212.6,
  vehicleNo: "mh 12-ab-1234",
};
const { gstin } = PUNE_SELLER;
// The order of the keys counts too.
const expectText = (json: unknown, wanted: unknown) =>
  expect(JSON.stringify(json, null, 1)).toBe(JSON.stringify(wanted, null, 1));

describe("the e-invoice", () => {
  it("holds the invoice in the portal's names", () => {
    const transport = { ...TRANSPORT, transporterId: PUNE_BUYER.toLowerCase(), transporterName: "Speed Lines" };
    // prettier-ignore
    expectText(einvJson(INVOICE, { ...PUNE_SELLER, legalName: "Asha Navrangi" }, transport), [{
      Version: "1.1",
      TranDtls: { TaxSch: "GST", SupTyp: "B2B", RegRev: "N", IgstOnIntra: "N" },
      DocDtls: { Typ: "INV", No: "INV/26-27/0001", Dt: "17/07/2026" },
      SellerDtls: { Gstin: gstin, LglNm: "Asha Navrangi", TrdNm: "Navrangi Traders", Addr1: "14, Market Yard", Loc: "Pune", Pin: 411037, Stcd: "27" },
      BuyerDtls: { Gstin: SURAT_BUYER, LglNm: "Sri Traders", Pos: "27", Addr1: "Ring Road, Surat 395002", Loc: "Surat", Pin: 395002, Stcd: "24" },
      ShipDtls: { LglNm: "Sri Traders", Addr1: "Gate 4, Nashik 422001", Loc: "Nashik", Pin: 422001, Stcd: "27" },
      ItemList: [
        { SlNo: "1", PrdDesc: "Dal", IsServc: "N", HsnCd: "071360", Qty: 10.5, Unit: "KGS", UnitPrice: 100, TotAmt: 1050, Discount: 50,
          AssAmt: 1000, GstRt: 5, IgstAmt: 0, CgstAmt: 25, SgstAmt: 25, CesRt: 0, CesAmt: 0, TotItemVal: 1050 },
        { SlNo: "2", PrdDesc: "Soap", IsServc: "N", HsnCd: "340111", Qty: 50, Unit: "OTH", UnitPrice: 1000, TotAmt: 50000, Discount: 0,
          AssAmt: 50000, GstRt: 18, IgstAmt: 0, CgstAmt: 4500, SgstAmt: 4500, CesRt: 1, CesAmt: 500, TotItemVal: 59500 },
      ],
      ValDtls: { AssVal: 51000, CgstVal: 4525, SgstVal: 4525, IgstVal: 0, CesVal: 500, OthChrg: 40.4, RndOffAmt: -0.4, TotInvVal: 60590 },
      EwbDtls: { TransId: PUNE_BUYER, TransName: "Speed Lines", Distance: 213, TransMode: "1", VehNo: "MH12AB1234", VehType: "R" },
    }]);
  });

  it("leaves out or replaces what the portal's schema forbids", () => {
    const invoice = {
      ...INVOICE,
      billTo: 'M\\s "Sri"',
      billAddress: " ",
      shipTo: "",
      items: [{ ...SOAP, name: "TV", hsn: "9987", rate: 84.745763 }],
    };
    const write = (transport: Partial<TransportDetails>) =>
      einvJson(invoice, { ...PUNE_SELLER, name: "NT", legalName: "Asha" }, { ...TRANSPORT, ...transport })[0];
    const file = write({ transporterName: "VR" });
    expect(file).toMatchObject({
      BuyerDtls: { LglNm: "M/s 'Sri'", Addr1: "Surat" },
      ItemList: [{ IsServc: "Y", UnitPrice: 84.746 }],
    });
    expect(JSON.stringify(file)).not.toMatch(/TrdNm|PrdDesc|TransName|TransId/);
    expect(write({ transporterName: "x".repeat(101) }).EwbDtls?.TransName).toHaveLength(100);
    expect(write({ vehicleNo: " - " })).not.toHaveProperty("EwbDtls");
  });
});

describe("the e-way bill", () => {
  it("holds the invoice in the names of the bulk file", () => {
    // prettier-ignore
    expectText(ewbJson(INVOICE, PUNE_SELLER, TRANSPORT), { version: "1.0.0621", billLists: [{
      userGstin: gstin, supplyType: "O", subSupplyType: 1, subSupplyDesc: "", docType: "INV", docNo: "INV/26-27/0001", docDate: "17/07/2026",
      fromGstin: gstin, fromTrdName: "Navrangi Traders", fromAddr1: "14, Market Yard", fromAddr2: "", fromPlace: "Pune", fromPincode: 411037,
      actualFromStateCode: 27, fromStateCode: 27,
      toGstin: SURAT_BUYER, toTrdName: "Sri Traders", toAddr1: "Gate 4, Nashik 422001", toAddr2: "", toPlace: "Nashik", toPincode: 422001,
      actualToStateCode: 27, toStateCode: 24, transType: 2,
      totalValue: 51000, cgstValue: 4525, sgstValue: 4525, igstValue: 0, cessValue: 500, TotNonAdvolVal: 0, OthValue: 40, totInvValue: 60590,
      transMode: 1, transDistance: 213, transporterName: "", transporterId: "", transDocNo: "", transDocDate: "",
      vehicleNo: "MH12AB1234", vehicleType: "R", mainHsnCode: 340111,
      itemList: [
        { itemNo: 1, productName: "Dal", productDesc: "Dal", hsnCode: 71360, quantity: 10.5, qtyUnit: "KGS", taxableAmount: 1000,
          sgstRate: 2.5, cgstRate: 2.5, igstRate: 0, cessRate: 0, cessNonAdvol: 0 },
        { itemNo: 2, productName: "Soap", productDesc: "Lime", hsnCode: 340111, quantity: 50, qtyUnit: "OTH", taxableAmount: 50000,
          sgstRate: 9, cgstRate: 9, igstRate: 0, cessRate: 1, cessNonAdvol: 0 },
      ],
    }] });
  });

  it("goes to a consumer in another state without a vehicle", () => {
    const packing = { ...SOAP, name: "Packing", hsn: "998540", rate: 900 };
    const invoice = anInvoice({ placeOfSupply: "09", taxType: "igst", items: [DAL, SOAP, packing] });
    expect(ewbJson(invoice, PUNE_SELLER, { ...TRANSPORT, vehicleNo: "" }).billLists[0]).toMatchObject({
      toGstin: "URP",
      toStateCode: 9,
      igstValue: 185,
      transMode: "",
      vehicleType: "",
      mainHsnCode: 713,
      itemList: [{ igstRate: 5, cgstRate: 0, sgstRate: 0 }, { qtyUnit: "NOS" }, { hsnCode: 998540 }],
    });
  });
});

describe("the checks", () => {
  // All in the seller's own state, and nothing wrong with it.
  const LOCAL = anInvoice({ ...INVOICE, billGstin: PUNE_BUYER, billAddress: "", shipTo: "Camp, Pune 411001" });
  const DRIVE = { ...knownTransport(LOCAL, PUNE_SELLER), toPlace: "Pune", vehicleNo: "MH12AB1234" };
  type Change = Partial<Invoice & TransportDetails> & { seller?: Partial<Business> };
  const check = (mode: EDocMode, { seller, ...change }: Change) =>
    checkEDoc({ ...LOCAL, ...change }, { ...PUNE_SELLER, ...seller }, { ...DRIVE, ...change }, mode, TODAY);
  const toSurat = { billGstin: SURAT_BUYER, billAddress: "Surat 395002", buyerPin: "395002", buyerPlace: "Surat" };
  const FREIGHT = { ...SOAP, name: "Freight", hsn: "996511" };

  it.each<[EDocMode, Change, ...string[]]>([
    ["einv", {}],
    ["ewb", {}],
    // The seller.
    ["einv", { seller: { gstin: "" } }, "Your GSTIN is missing"],
    ["ewb", { fromPin: "011037", fromPlace: " P " }, "Your pincode is missing", "Your town"],
    ["ewb", { fromPin: "395002" }, "Your pincode 395002 is not in Maharashtra"],
    ["einv", { seller: { addrLine: "", address: "INDIA" } }, "Your shop address"],
    ["einv", { seller: { name: "NT", legalName: " " }, billTo: "RK " }, "Your legal name", "Buyer name"],
    // The buyer.
    ["einv", { billGstin: " " }, "E-invoice is only for B2B"],
    ["ewb", { billGstin: " ", placeOfSupply: "" }, "Buyer state is missing"],
    ["ewb", { billGstin: "27bad" }, "Buyer GSTIN 27BAD is not valid"],
    ["einv", { billGstin: PUNE_SELLER.gstin }, "Buyer GSTIN is your own"],
    ["einv", { toPin: "42200", toPlace: "" }, "Buyer pincode is missing", "Buyer town"],
    ["einv", { toPin: "395002" }, "Buyer pincode 395002 is not in Maharashtra"],
    // Goa and Maharashtra share the numbers from 403000 on.
    ["einv", { toPin: "403001" }],
    // The tax.
    ["einv", { taxType: "igst" }, "Buyer is in your state"],
    ["ewb", { billGstin: "", placeOfSupply: "24", toPin: "395002" }, "Buyer is in another state"],
    ["ewb", { gstStatus: "composition" }],
    ["einv", { gstStatus: "composition" }, "E-invoice is only for bills with GST"],
    ["ewb", { gstStatus: "composition", billGstin: "", placeOfSupply: "24", toPin: "395002" }, "A composition dealer"],
    // Billed to one state, delivered in another: the two portals split the tax by different ones.
    ["einv", toSurat],
    ["ewb", toSurat, "Billed to Gujarat: the e-way bill portal wants IGST"],
    ["ewb", { ...toSurat, placeOfSupply: "24", taxType: "igst" }],
    [
      "einv",
      { ...toSurat, buyerPin: "", toState: "24" },
      "Buyer pincode is missing",
      "Delivery pincode 411001 is not in",
    ],
    // The paper.
    ["ewb", { no: "0007" }, 'Invoice no "0007"'],
    ["einv", { no: "INV_7" }, "Invoice no"],
    ["einv", { no: "A".repeat(17) }, "Invoice no"],
    ["einv", { date: "2026-07-21" }, "The bill's date lies ahead"],
    ["ewb", { date: "2026-01-21" }],
    ["ewb", { date: "2026-01-20" }, "Bill is older than 180 days"],
    ["einv", { irn: "a1" }, "This bill has its IRN"],
    ["ewb", { irn: "a1" }, "This bill has an IRN: its e-way bill is made from that"],
    ["ewb", { irn: "a1", ewbNo: "1" }, "This bill has its e-way bill"],
    // The lines.
    ["einv", { items: [] }, "The bill has no items"],
    [
      "einv",
      { items: [FREIGHT, SOAP], vehicleNo: "" },
      "Line 2 (Soap): HSN code must be 6 or 8 digits. Correct it on the item in Inventory.",
    ],
    ["ewb", { items: [SOAP, { ...DAL, hsn: "07133" }] }, "Line 2 (Dal): HSN code must be 4, 6 or 8 digits."],
    ["ewb", { items: [{ ...SOAP, hsn: "0000" }] }, "Line 1 (Soap): HSN code cannot be all zeros."],
    ["ewb", { items: [{ ...SOAP, gstRate: 13 }] }, "Line 1 (Soap): there is no GST rate of 13%"],
    // The journey, which an e-invoice has only with a vehicle.
    ["ewb", { items: [FREIGHT] }, "An e-way bill is for goods"],
    ["einv", { items: [FREIGHT] }, "An e-way bill is for goods"],
    ["einv", { items: [FREIGHT], distance: 4001, vehicleNo: " - ", transporterId: "X" }],
    [
      "einv",
      { distance: 4001, vehicleNo: "X", transporterId: "X" },
      "Distance",
      "Vehicle no X looks",
      "Transporter ID",
    ],
    ["ewb", { distance: 4000 }],
    ["ewb", { distance: NaN }, "Distance"],
    ["ewb", { toPin: "411037" }, "Both pincodes are the same"],
    ["ewb", { toPin: "411037", distance: 101 }, "Both pincodes are the same"],
    ["ewb", { toPin: "411037", distance: 1 }],
    ["ewb", { vehicleNo: "" }, "Type the vehicle no, or the ID of the transporter"],
    ["ewb", { vehicleNo: "", transporterId: PUNE_BUYER }],
    ["ewb", { vehicleNo: "mh1 ab123" }, "Vehicle no mh1 ab123 looks"],
  ])("%s with %j", (mode, change, ...errors) => {
    expect(check(mode, change).errors).toEqual(errors.map((words) => expect.stringContaining(words)));
  });

  it.each([
    ["dl-1l aa 1234", "DL01LAA1234"],
    ["MH 12 1234", "MH121234"],
    ["KAB1234", "KAB1234"],
    ["KA123A1234", "KA123A1234"],
    ["DF12X456", "DF12X456"],
    ["TM12345", "TM12345"],
  ])("takes the plate %s as %s", (vehicleNo, written) => {
    expect(check("ewb", { vehicleNo }).errors).toEqual([]);
    expect(ewbJson(LOCAL, PUNE_SELLER, { ...DRIVE, vehicleNo }).billLists[0]).toMatchObject({ vehicleNo: written });
  });

  it.each([
    ["einv", 1000],
    ["ewb", 250],
  ] as const)("%s takes %i lines", (mode, most) => {
    const soaps = Array.from({ length: most + 1 }, () => ({ ...SOAP, hsn: "340111" }));
    expect(check(mode, { items: soaps.slice(1) }).errors).toEqual([]);
    expect(check(mode, { items: soaps }).errors).toEqual([expect.stringContaining(`takes ${most} lines`)]);
  });

  it("warns of what may still be accepted", () => {
    const bill = (rate: number) => ({
      items: [{ ...DAL, rate, gstRate: 0 }],
      shipping: 0,
      roundOff: false,
      vehicleNo: "",
      transporterId: PUNE_BUYER,
    });
    const starts = ["HSN starting with 0 (Dal)", "No vehicle no", "Bill is ₹50,000 or less"];
    const warnings = starts.map((words) => expect.stringContaining(words));
    expect(check("ewb", bill(50000))).toEqual({ errors: [], warnings });
    expect(check("ewb", bill(50000.01)).warnings).toEqual(warnings.slice(0, 2));
    expect(check("einv", { date: "2026-06-21" }).warnings).toEqual([]);
    expect(check("einv", { date: "2026-06-20" }).warnings).toEqual([expect.stringContaining("30 days old")]);
  });

  it.each([
    [{}, ""],
    [{ ewbNo: "123456789012", irn: "AB".repeat(32), ackNo: "1234567890", signedQr: "eyJ.a_b.c-d" }, ""],
    [{ ewbNo: "12345678901", signedQr: "a.b" }, "E-way bill no is 12 digits."],
    [{ signedQr: "a.b", irn: "a" }, "Signed QR should be the long text from the IRP (three parts joined by dots)."],
    [{ irn: "g".repeat(64), ackNo: "1" }, "IRN is 64 letters and digits (0-9, a-f)."],
    [{ ackNo: "123456789" }, "Ack no is digits only."],
  ])("names the first fault of the pasted %j", (numbers, fault) => {
    expect(checkPasteBack(numbers)).toBe(fault);
  });
});

it("finds the last pincode that stands by itself", () => {
  const addresses = ["PO 411037, Indore-452001.", "Indore452001", "012345 9876543210", undefined];
  expect(addresses.map((address) => pinIn(address))).toEqual(["452001", "", "", ""]);
});
