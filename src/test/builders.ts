import type { AuditEntry } from "@/store/records/activity";
import type { Contact } from "@/store/records/parties";
import type { CreditNote, Invoice, InvoiceItem, Payment, Sale, SalesOrder } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import type { Subject, TimetableEntry } from "@/store/records/school";
import type { Staff } from "@/store/records/staff";

let made = 0;
const nextId = (prefix: string) => `${prefix}_test${++made}`;

/** Records for tests: sensible by default, each field yours to set. */
export const aSale = (fields: Partial<Sale> = {}): Sale => ({
  id: nextId("sale"),
  date: "2026-07-17",
  time: "11:30",
  customer: "Sri Traders",
  amount: 1000,
  cost: 0,
  mode: "cash",
  ...fields,
});

export const aPayment = (fields: Partial<Payment> = {}): Payment => ({
  id: nextId("pay"),
  date: "2026-07-17",
  amount: 100,
  mode: "cash",
  ...fields,
});

export const anItem = (fields: Partial<InvoiceItem> = {}): InvoiceItem => ({
  name: "Toor Dal 30 kg",
  qty: 1,
  rate: 1000,
  gstRate: 18,
  ...fields,
});

export const anInvoice = (fields: Partial<Invoice> = {}): Invoice => ({
  id: nextId("inv"),
  no: "INV-0001",
  date: "2026-07-17",
  billTo: "Sri Traders",
  items: [anItem()],
  taxType: "cgst-sgst",
  ...fields,
});

export const aProduct = (fields: Partial<Product> = {}): Product => ({
  id: nextId("p"),
  kind: "product",
  name: "Toor Dal 30 kg",
  status: "active",
  price: 1000,
  stock: 0,
  ...fields,
});

export const aParty = (fields: Partial<Contact> = {}): Contact => ({
  id: nextId("con"),
  name: "Sri Traders",
  phone: "9800000147",
  createdDate: "2026-04-01",
  ...fields,
});

export const aCreditNote = (fields: Partial<CreditNote> = {}): CreditNote => ({
  id: nextId("cn"),
  no: "CN-0001",
  date: "2026-07-18",
  customer: "Sri Traders",
  taxType: "cgst-sgst",
  items: [],
  total: 0,
  cost: 0,
  restock: true,
  ...fields,
});

export const anOrder = (fields: Partial<SalesOrder> = {}): SalesOrder => ({
  id: nextId("so"),
  no: "SO-0001",
  status: "open",
  date: "2026-07-17",
  customer: "Sri Traders",
  items: [anItem()],
  ...fields,
});

export const anEntry = (fields: Partial<AuditEntry> = {}): AuditEntry => ({
  id: "aud1",
  businessId: "biz1",
  actorType: "owner",
  actorId: "owner",
  actorName: "Asha",
  action: "sale.create",
  module: "sales",
  entityType: "sale",
  entityId: "sale1",
  summary: "Recorded a sale",
  timestamp: "2026-07-17T04:30:00.000Z",
  source: "web",
  outcome: "success",
  ...fields,
});

/** The name is the id too. */
export const aTeacher = (name: string, fields: Partial<Staff> = {}): Staff => ({
  id: name,
  name,
  kind: "teacher",
  status: "active",
  ...fields,
});

/** A subject of class "7"; the name is the id too. */
export const aSubject = (name: string, periodsPerWeek: number, teacherIds: string[], classIds = ["7"]): Subject => ({
  id: name,
  name,
  periodsPerWeek,
  teacherIds,
  classIds,
});

/** Monday's first period of section "7A", unless told otherwise. */
export const aLesson = (fields: Partial<TimetableEntry> = {}): TimetableEntry => ({
  id: "tte_1",
  classId: "7",
  sectionId: "7A",
  day: 1,
  period: 1,
  subjectId: "Maths",
  teacherId: "Asha",
  ...fields,
});
