/** A country in which a business can operate. */
interface CountryProfile {
  /** The two letters of ISO 3166. */
  code: string;
  /** Also what the profile of a business says. */
  name: string;
  currency: string;
  currencySymbol: string;
  dialCode: string;
  taxType: "GST" | "VAT" | "SALES_TAX" | "CUSTOM";
  /** The caption, the placeholder and the help line of the tax number. */
  taxLabel: string;
  taxPlaceholder: string;
  taxHelp: string;
  hasUpi: boolean;
  /** In percent. */
  defaultTaxRate?: number;
  financialYear: string;
}

const COUNTRY_PROFILES: Readonly<Record<string, CountryProfile>> = {
  IN: {
    code: "IN",
    name: "India",
    currency: "INR",
    currencySymbol: "₹",
    dialCode: "+91",
    taxType: "GST",
    taxLabel: "GSTIN (GST Number)",
    taxPlaceholder: "e.g. 07AAAAA0000A1Z5",
    taxHelp: "15-digit Goods and Services Tax Identification Number",
    hasUpi: true,
    financialYear: "Apr - Mar",
  },
  AE: {
    code: "AE",
    name: "United Arab Emirates",
    currency: "AED",
    currencySymbol: "AED",
    dialCode: "+971",
    taxType: "VAT",
    taxLabel: "TRN (Tax Registration Number)",
    taxPlaceholder: "e.g. 100XXXXXXXXX003",
    taxHelp: "15-digit FTA Tax Registration Number (5% VAT standard)",
    hasUpi: false,
    defaultTaxRate: 5,
    financialYear: "Jan - Dec",
  },
  SA: {
    code: "SA",
    name: "Saudi Arabia",
    currency: "SAR",
    currencySymbol: "SAR",
    dialCode: "+966",
    taxType: "VAT",
    taxLabel: "VAT Registration / ZATCA ID",
    taxPlaceholder: "e.g. 300XXXXXXXXX003",
    taxHelp: "15-digit ZATCA Tax Number (15% standard)",
    hasUpi: false,
    defaultTaxRate: 15,
    financialYear: "Jan - Dec",
  },
  US: {
    code: "US",
    name: "United States",
    currency: "USD",
    currencySymbol: "$",
    dialCode: "+1",
    taxType: "SALES_TAX",
    taxLabel: "EIN / Federal Tax ID",
    taxPlaceholder: "e.g. 12-3456789",
    taxHelp: "Employer Identification Number for business compliance",
    hasUpi: false,
    financialYear: "Jan - Dec",
  },
  GB: {
    code: "GB",
    name: "United Kingdom",
    currency: "GBP",
    currencySymbol: "£",
    dialCode: "+44",
    taxType: "VAT",
    taxLabel: "UK VAT Registration Number",
    taxPlaceholder: "e.g. GB 123 4567 89",
    taxHelp: "9-digit HMRC VAT registration number (20% standard)",
    hasUpi: false,
    defaultTaxRate: 20,
    financialYear: "Apr - Mar",
  },
  CA: {
    code: "CA",
    name: "Canada",
    currency: "CAD",
    currencySymbol: "CA$",
    dialCode: "+1",
    taxType: "GST",
    taxLabel: "CRA Business Number (BN / GST/HST)",
    taxPlaceholder: "e.g. 123456789 RT 0001",
    taxHelp: "9-digit CRA Business Number with GST/HST account",
    hasUpi: false,
    financialYear: "Jan - Dec",
  },
  AU: {
    code: "AU",
    name: "Australia",
    currency: "AUD",
    currencySymbol: "A$",
    dialCode: "+61",
    taxType: "GST",
    taxLabel: "ABN (Australian Business Number)",
    taxPlaceholder: "e.g. 11 222 333 444",
    taxHelp: "11-digit ABN registered with the ATO (10% GST standard)",
    hasUpi: false,
    defaultTaxRate: 10,
    financialYear: "Jul - Jun",
  },
  SG: {
    code: "SG",
    name: "Singapore",
    currency: "SGD",
    currencySymbol: "S$",
    dialCode: "+65",
    taxType: "GST",
    taxLabel: "UEN (Unique Entity Number) / GST ID",
    taxPlaceholder: "e.g. 201812345M",
    taxHelp: "ACRA registered UEN (9% GST standard)",
    hasUpi: false,
    defaultTaxRate: 9,
    financialYear: "Jan - Dec",
  },
  DE: {
    code: "DE",
    name: "Germany / Europe (EU)",
    currency: "EUR",
    currencySymbol: "€",
    dialCode: "+49",
    taxType: "VAT",
    taxLabel: "USt-IdNr / VAT ID",
    taxPlaceholder: "e.g. DE 123456789",
    taxHelp: "Value Added Tax identification number (19% standard)",
    hasUpi: false,
    defaultTaxRate: 19,
    financialYear: "Jan - Dec",
  },
  QA: {
    code: "QA",
    name: "Qatar",
    currency: "QAR",
    currencySymbol: "QR",
    dialCode: "+974",
    taxType: "CUSTOM",
    taxLabel: "TIN (Tax Identification Number)",
    taxPlaceholder: "e.g. 0000XXXXXXXX",
    taxHelp: "General Tax Authority registration number",
    hasUpi: false,
    financialYear: "Jan - Dec",
  },
  OM: {
    code: "OM",
    name: "Oman",
    currency: "OMR",
    currencySymbol: "OMR",
    dialCode: "+968",
    taxType: "VAT",
    taxLabel: "Oman VAT Number",
    taxPlaceholder: "e.g. OM 12345678",
    taxHelp: "Oman Tax Authority VAT registration (5% standard)",
    hasUpi: false,
    defaultTaxRate: 5,
    financialYear: "Jan - Dec",
  },
  KW: {
    code: "KW",
    name: "Kuwait",
    currency: "KWD",
    currencySymbol: "KD",
    dialCode: "+965",
    taxType: "CUSTOM",
    taxLabel: "Commercial Registration (CR)",
    taxPlaceholder: "e.g. CR 123456",
    taxHelp: "Ministry of Commerce license number",
    hasUpi: false,
    financialYear: "Jan - Dec",
  },
  BH: {
    code: "BH",
    name: "Bahrain",
    currency: "BHD",
    currencySymbol: "BD",
    dialCode: "+973",
    taxType: "VAT",
    taxLabel: "NBR VAT Account Number",
    taxPlaceholder: "e.g. 200XXXXXXXXX003",
    taxHelp: "National Bureau for Revenue VAT ID (10% standard)",
    hasUpi: false,
    defaultTaxRate: 10,
    financialYear: "Jan - Dec",
  },
  NP: {
    code: "NP",
    name: "Nepal",
    currency: "NPR",
    currencySymbol: "रु",
    dialCode: "+977",
    taxType: "VAT",
    taxLabel: "PAN / VAT Number",
    taxPlaceholder: "e.g. 300123456",
    taxHelp: "Inland Revenue Department PAN/VAT ID (13% VAT standard)",
    hasUpi: false,
    defaultTaxRate: 13,
    financialYear: "Jul - Jul",
  },
  BD: {
    code: "BD",
    name: "Bangladesh",
    currency: "BDT",
    currencySymbol: "৳",
    dialCode: "+880",
    taxType: "VAT",
    taxLabel: "BIN (Business Identification Number)",
    taxPlaceholder: "e.g. 001234567-0101",
    taxHelp: "National Board of Revenue 13-digit BIN",
    hasUpi: false,
    defaultTaxRate: 15,
    financialYear: "Jul - Jun",
  },
};

/** The countries in the order in which they are offered. */
export const COUNTRIES = Object.values(COUNTRY_PROFILES);

/** The country with this code or this whole name, in any letter case; else India. */
export function countryProfile(text = ""): CountryProfile {
  const wanted = text.trim().toLowerCase();
  const found = COUNTRIES.find(({ code, name }) => wanted === code.toLowerCase() || wanted === name.toLowerCase());
  return found ?? COUNTRY_PROFILES.IN!;
}

/** PIN codes, Indian states and the GSTIN's check digit hold there alone, though other countries have a GST too. */
export const isIndia = (country: string) => countryProfile(country).code === "IN";

/** The languages that the wizard offers. The last three are stored, and read English. */
export const WIZARD_LANGUAGES = [
  { code: "en", label: "English", native: "English" },
  { code: "hi", label: "Hindi", native: "हिंदी" },
  { code: "bn", label: "Bengali", native: "বাংলা" },
  { code: "mr", label: "Marathi", native: "मराठी" },
  { code: "ta", label: "Tamil", native: "தமிழ்" },
  { code: "te", label: "Telugu", native: "తెలుగు" },
  { code: "gu", label: "Gujarati", native: "ગુજરાતી" },
];
