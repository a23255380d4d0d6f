export interface Expense {
  id: string;
  date: string;
  category: string;
  amount: number;
  note?: string;
  mode?: string;
  /** The asset whose running cost this is. */
  assetId?: string;
}

/** A payment that comes back, such as rent. */
export interface RecurringBill {
  id: string;
  label: string;
  amount: number;
  category: string;
  freq: "monthly" | "weekly" | "daily";
  dayOfMonth?: number;
  weekday?: number;
  leadDays?: number;
  active?: boolean;
  paidPeriods?: string[];
  createdDate?: string;
}

export type AssetDueKind = "insurance" | "puc" | "service" | "warranty";

/** A fixed asset. Owner only. */
export interface Asset {
  id: string;
  name: string;
  category: string;
  cost: number;
  boughtOn: string;
  putToUseOn?: string;
  openingOn?: string;
  openingValue?: number;
  method?: "wdv" | "slm" | "none";
  rate?: number;
  lifeYears?: number;
  residual?: number;
  status: "active" | "sold" | "scrapped";
  disposedOn?: string;
  saleAmount?: number;
  gstPaid?: number;
  itcClaimed?: boolean;
  supplierId?: string;
  purchaseBillId?: string;
  location?: string;
  regNo?: string;
  serialNo?: string;
  due?: Partial<Record<AssetDueKind, string>>;
  note?: string;
}
