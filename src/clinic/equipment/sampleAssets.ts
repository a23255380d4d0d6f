import type { New } from "@/store/recordList";
import type { Equipment } from "@/store/records/clinic";

// prettier-ignore
const ROWS = [
  ["Class B Autoclave", "Sterilization", "Vaspa Steri 23 / SN-48210", "Sterilization Bay", "Operational", "2026-08-14", "2026-11-14", "Vaspa Service Centre", "Door gasket replaced, spore test passed."],
  ["12-Lead ECG Machine", "Diagnostic", "Hridam Trace 12 / SN-33812", "Consulting Chamber 1", "Calibration Due", "2026-04-10", "2026-10-10", "Hridam Medical Care", "The baseline drifts on lead V4."],
  ["Slit Lamp", "Diagnostic", "Netrika SL 40 / SN-71904", "Eye Suite", "Operational", "2026-09-05", "2027-03-05", "Netrika Optics Service", "Optics cleaned and bulb renewed."],
  ["Dental Chair Unit", "OPD Instrument", "Dantika Comfort / SN-25567", "Dental Bay", "Operational", "2026-07-20", "2027-01-20", "Dantika Engineers", "Suction line flushed."],
  ["Oxygen Concentrator", "Life Support", "Pranika Flow 10 / SN-90433", "Day-care Bed 2", "Under Maintenance", "2026-09-18", "2026-10-18", "Pranika Biomedical", "A new sieve bed is on order."],
];

/** Five machines to try the page with. No mobile number begins with 5, so their links ring nobody. */
export const SAMPLE_ASSETS: New<Equipment>[] = ROWS.map(
  ([name, category, modelSerial, roomLocation, status, lastServiceDate, nextServiceDueDate, amcVendor, notes], at) => ({
    name,
    category,
    modelSerial,
    roomLocation,
    status,
    lastServiceDate,
    nextServiceDueDate,
    amcVendor,
    amcContact: `+91 55501 0040${at + 1}`,
    notes,
  }),
);
