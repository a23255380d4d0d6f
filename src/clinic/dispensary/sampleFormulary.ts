import type { New } from "@/store/recordList";
import type { ClinicStockItem } from "@/store/records/clinic";

// prettier-ignore
const ROWS = [
  ["Amoxiral 625", "Amoxicillin + Clavulanate", "AM7741", "2027-02-28", "Schedule H", 240, 50, "tablets", 14.5, 20, "Rack A-1"],
  ["Feveril 650", "Paracetamol", "FV2208", "2026-11-30", "OTC", 35, 100, "tablets", 1.4, 2.2, "Rack A-2"],
  ["Pantoril 40", "Pantoprazole", "PN5113", "2027-08-31", "Schedule H", 300, 60, "tablets", 6, 9.5, "Rack B-1"],
  ["Iodaseal 5%", "Povidone Iodine", "IS3390", "2026-12-31", "OTC", 6, 10, "tubes", 68, 95, "Rack C-3"],
  ["Calmozol 0.25", "Alprazolam", "CZ9024", "2027-05-31", "Schedule H1", 60, 20, "tablets", 2.1, 3.5, "Locked Safe"],
] as const;

/** Five batches to try the page with. */
export const SAMPLE_FORMULARY: New<ClinicStockItem>[] = ROWS.map(
  ([name, genericName, batchNo, expiryDate, schedule, qty, reorderLevel, unit, purchaseCost, dispensePrice, rack]) => ({
    name,
    genericName,
    category: unit === "tubes" ? "ointment" : "tablet",
    batchNo,
    expiryDate,
    schedule,
    qty,
    reorderLevel,
    unit,
    purchaseCost,
    dispensePrice,
    rackLocation: rack,
    location: rack,
  }),
);
