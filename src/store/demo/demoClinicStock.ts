/*
 * Turns two compact tables into the stock and equipment records of the sample clinic. Expiry and
 * service dates are stored as a number of days and added to the day passed in, so the same items
 * look urgent whenever the sample is loaded. Other dates of the machines are fixed.
 */
import { addDays } from "@/base/dates";
import type { ClinicStockItem, Equipment } from "../records/clinic";

/** The sample dispensary: the syringes run low, and the dental kit is about to expire. */
export function demoMedicines(today: string): ClinicStockItem[] {
  // Columns are read by position, so a new one must go into the destructuring below at the same
  // place. The syringes are low because 4 boxes are left against a reorder level of 10; the kit
  // expires after 30 days.
  const rows = [
    // name, salt, category, strength, batch, days to expiry, stock, unit, reorder level, cost, price, place
    ["Paracetamol 650mg", "Paracetamol", "tablet", "650 mg", "PC2411", 90, 400, "tablets", 100, 1.2, 2, "Rack A-1"],
    ["Metformin 500mg", "Metformin", "tablet", "500 mg", "MF7730", 365, 300, "tablets", 60, 1.5, 2.5, "Rack A-2"],
    [
      "Dental Composite Kit",
      "Composite resin",
      "ointment",
      "4 g",
      "DC1906",
      30,
      8,
      "tubes",
      3,
      620,
      900,
      "Dental cabinet",
    ],
    ["Disposable Syringes", "Syringe", "ointment", "5 ml", "SY5520", 365, 4, "boxes", 10, 310, 450, "Store room"],
    [
      "Moxifloxacin Eye Drops",
      "Moxifloxacin",
      "ointment",
      "0.5%",
      "MX3348",
      365,
      24,
      "bottles",
      6,
      68,
      110,
      "Rack B-1",
    ],
  ] as const;
  // Ids follow the row order: the third row becomes INV-26-003. Moving a row therefore gives its
  // item another id.
  return rows.map(
    (
      [
        name,
        genericName,
        category,
        strength,
        batchNo,
        days,
        qty,
        unit,
        reorderLevel,
        purchaseCost,
        dispensePrice,
        location,
      ],
      at,
    ) => ({
      id: `INV-26-00${at + 1}`,
      name,
      genericName,
      category,
      strength,
      batchNo,
      expiryDate: addDays(today, days),
      qty,
      unit,
      reorderLevel,
      purchaseCost,
      dispensePrice,
      supplier: "Yamuna Medical Agency",
      location,
      updatedAt: today,
    }),
  );
}

/** The sample machines: the slit lamp is due today. */
export function demoEquipment(today: string): Equipment[] {
  // Zero days makes the next service fall on today itself, in step with the calibration task that
  // createDemoClinicState sets for the same day.
  const rows = [
    // name, category, model, place, days to the next service, status
    ["12-Lead ECG Machine", "diagnostic", "CT-1200", "Chamber 1", 90, "operational"],
    ["Autoclave", "sterilization", "ST-23B", "Sterilization Bay", 30, "operational"],
    ["Dental Chair", "surgical", "DX-400", "Operatory 1", 90, "operational"],
    ["Slit Lamp", "diagnostic", "SL-5", "Eye Room", 0, "needs_calibration"],
  ] as const;
  // The id counts from 1 and the serial number from 0, so the first machine is EQ-26-001 with
  // SN-48100.
  return rows.map(([name, category, modelNo, location, days, status], at) => ({
    id: `EQ-26-00${at + 1}`,
    name,
    category,
    modelNo,
    serialNo: `SN-4810${at}`,
    location,
    status,
    purchaseDate: "2024-04-15",
    warrantyExpiry: "2027-04-14",
    lastServiceDate: "2026-01-10",
    nextServiceDate: addDays(today, days),
    serviceProvider: "Yamuna Biomedical Care",
    servicePhone: "5550100200",
  }));
}
