import { createDemoClinicState, DEMO_CLINIC } from "@/store/demo/demoClinic";
import type { BusinessDocument } from "@/store/records/document";
import { busyShop } from "./busyShop/busyShop";
import { aJewellerySale, aRing } from "./jewelleryBills";

/** The fields that people fill with words of their own. */
const TYPED = new Set(
  `accountHolder addrLine address allergies amcVendor bank bankBranch bankName beat billAddress billNo billTo branch
  chiefComplaints chronicConditions client clinicName clinicTiming clinicalFindings content custAddress customer degrees
  desc description diagnosis doctorName exam facilityName footer generalAdvice genericName instruction label landmark
  legalName location medicalHistory name note notes owner parent patientName place post problem rackLocation reason
  recommendations ref referralReason regNumber remark rxFooter rxHeader serialNo shipTo supplier terms text title upiName
  why`.split(/\s+/),
);

/** Follows the first words of every text, and holds "alert(1)" once. */
export const MARKUP = `<img src=x onerror=alert(1)>"'><script>alert(2)</script></style>]]> & \\ %41 =1+1 हिन्दी বাংলা मराठी 🙏`;
/** Ends every text: where it is missing, something was cut. */
export const LAST = "इति";
const LONG = 10_000;

/**
 * The books of a small shop, with a jeweller's bill and the records of a clinic among them. Every typed text holds markup,
 * quotes and three scripts; of each field, the first one has 10,000 characters.
 */
export function hostileBooks(): BusinessDocument {
  const shop = busyShop({ bills: 12, team: 2 });
  const [{ id: invoiceId }] = shop.invoices;
  return spoilt({
    ...shop,
    ...createDemoClinicState("Neem Clinic", "Dr Rao"),
    business: { ...DEMO_CLINIC, ...shop.business, workshop: undefined, legalName: "Navrangi & Sons" },
    jewellerySales: [aJewellerySale({ invoiceId, lines: [aRing()], note: "Hallmarked" })],
  });
}

function spoilt(books: BusinessDocument): BusinessDocument {
  // The same words always become the same text, so that a bill still finds its party.
  const made = new Map<string, string>();
  const fields = new Set<string>();
  const spoil = (words: string, field: string) => {
    const start = `${words} ${MARKUP} `;
    const more = fields.has(field) ? "" : "लंबा text ".repeat(LONG / 10 - Math.ceil(start.length / 10));
    fields.add(field);
    made.set(words, start + more + LAST);
  };
  return JSON.parse(JSON.stringify(books), (field, value: unknown) => {
    if (typeof value !== "string" || !value || !TYPED.has(field)) return value;
    if (!made.has(value)) spoil(value, field);
    return made.get(value);
  }) as BusinessDocument;
}
