import type { ClinicConfig } from "./clinicConfig";
import type { JewelleryConfig } from "./jewellery";

/** A bank account printed on bills. Exactly one is the default when there are any. */
export interface BankAccount {
  id: string;
  bankName: string;
  accountNumber: string;
  ifsc: string;
  branch?: string;
  accountHolder?: string;
  upiId?: string;
  isDefault?: boolean;
}

/** An outlet of the business. */
export interface Branch {
  id: string;
  name: string;
  addrLine?: string;
  city?: string;
  state?: string;
  pin?: string;
  landmark?: string;
  phone?: string;
}

/** The profile of a business. */
export interface Business {
  name: string;
  owner: string;
  /** Id of the edition whose wizard created the business. */
  app?: string;
  type: string;
  /** Id of the template for this type of business. */
  workshop?: string;
  sells: "products" | "services" | "both";
  mode: "offline" | "online" | "both";
  /** "individual" hides staff, attendance and salary. Absent: "team". */
  staffMode?: "team" | "individual";
  dialCode: string;
  phone: string;
  email: string;
  /** Free text of older businesses, used when no part of the address is set. */
  address: string;
  addrLine?: string;
  landmark?: string;
  city?: string;
  state?: string;
  pin?: string;
  country?: string;
  gstin: string;
  /** Absent: never chosen, printed as a tax invoice. */
  gstStatus?: "registered" | "unregistered" | "composition" | "unsure";
  legalName?: string;
  pan?: string;
  cin?: string;
  website?: string;
  upiId: string;
  upiName: string;
  /** The owner's own payment QR, shown in place of a made one. */
  qrImage: string;
  logo?: string;
  signatureImage?: string;
  currency: string;
  bankAccounts?: BankAccount[];
  bankName?: string;
  bankAccount?: string;
  bankIfsc?: string;
  bankBranch?: string;
  branches?: Branch[];
  /** The godown that counter sales draw from. */
  counterGodownId?: string;
  smtpUser?: string;
  /** Owner only: the password of the business's mailbox. */
  smtpPass?: string;
  jewellery?: JewelleryConfig;
  clinic?: ClinicConfig;
  recoveryMethod?: "question" | "otp" | "both";
  /** The answer is owner only. */
  securityQuestion?: { id: string; question: string; answer: string; updatedAt: string };
  recoveryEmail?: string;
  /** Owner only: all that only he sets, by name, as he last did and when. See "What only the owner sets" in docs/keys-and-encryption.md. */
  ownersWord?: Record<string, { at: number; v?: unknown; gone?: boolean }>;
  /** Date on which past buyers were taken over as parties, once. */
  buyersImported?: string;
}

export const EMPTY_BUSINESS: Business = {
  name: "",
  owner: "",
  type: "",
  sells: "both",
  mode: "both",
  dialCode: "+91",
  phone: "",
  email: "",
  address: "",
  gstin: "",
  upiId: "",
  upiName: "",
  qrImage: "",
  currency: "INR",
};
