import { todayUTC } from "@/base/dates";
import { patchById } from "@/base/lists";
import type { New } from "../recordList";
import type { ClinicStockItem, Equipment, HospitalBed } from "../records/clinic";
import type { ClinicConfig } from "../records/clinicConfig";
import type { Slice } from "../slice";
import { clinicList } from "./clinicList";
import { DEFAULT_CLINIC_CONFIG } from "./config";

/** What the practice itself has: medicines, machines, beds and its letterhead. */
export interface PracticeActions {
  addHealthcareInventory(item: New<ClinicStockItem>): string;
  updateHealthcareInventory(id: string, patch: Partial<ClinicStockItem>): boolean;
  deleteHealthcareInventory(id: string): boolean;
  /** Takes medicine out of a batch, never more than it holds. The reference is not kept. */
  dispenseMedicine(
    id: string,
    quantity: number,
    patientName: string,
    reference?: string,
  ): { ok: true } | { ok: false; error: string };
  addMedicalEquipment(equipment: New<Equipment>): string;
  updateMedicalEquipment(id: string, patch: Partial<Equipment>): boolean;
  deleteMedicalEquipment(id: string): boolean;
  updateHospitalBed(id: string, patch: Partial<HospitalBed>): true;
  /** Changes the configuration in both places that hold it. */
  updateClinicConfig(patch: Partial<ClinicConfig>): true;
}

export function practiceActions(slice: Slice): PracticeActions {
  const { set, scheduleSave } = slice;
  const stock = clinicList(slice, "clinicInventory");
  const machines = clinicList(slice, "clinicEquipment");

  return {
    addHealthcareInventory: (item) =>
      stock.add(
        { ...item, id: stock.newId(), updatedAt: todayUTC() },
        "inventory_added",
        `Added healthcare stock: ${item.name} (${inUnits(item.qty, item)})`,
      ),

    updateHealthcareInventory: (id, patch) =>
      stock.update(id, { ...patch, updatedAt: todayUTC() }, ({ name }) =>
        stock.log("inventory_updated", id, `Updated healthcare inventory item ${name}`),
      ),

    deleteHealthcareInventory: (id) =>
      stock.remove(id, "inventory_deleted", ({ name }) => `Deleted healthcare inventory item ${name}`),

    dispenseMedicine(id, quantity, patientName) {
      const item = stock.find(id);
      if (!item) return { ok: false, error: "Medicine not found in inventory" };
      if (quantity > item.qty) return { ok: false, error: `Insufficient stock. Available: ${inUnits(item.qty, item)}` };
      // Or 0.3 less 0.1 would leave too little for 0.2.
      const qty = Number((item.qty - quantity).toFixed(6));
      const summary = `Dispensed ${inUnits(quantity, item)} of ${item.name} to ${patientName}. Remaining: ${qty}`;
      stock.update(id, { qty, updatedAt: todayUTC() }, () => stock.log("medicine_dispensed", id, summary));
      return { ok: true };
    },

    addMedicalEquipment: (machine) =>
      machines.add(
        { ...machine, id: machines.newId() },
        "equipment_added",
        `Registered medical asset ${machine.name} (${machine.category})`,
      ),

    updateMedicalEquipment: (id, patch) =>
      machines.update(id, patch, ({ name }) =>
        machines.log("equipment_updated", id, `Updated medical equipment ${name}`),
      ),

    deleteMedicalEquipment: (id) =>
      machines.remove(id, "equipment_deleted", ({ name }) => `Deleted medical equipment record ${name}`),

    updateHospitalBed(id, patch) {
      set(({ clinicBeds }) => ({ clinicBeds: patchById(clinicBeds, id, patch) }));
      scheduleSave();
      return true;
    },

    updateClinicConfig(patch) {
      set(({ clinicConfig, business }) => {
        const clinic = { ...(clinicConfig ?? business.clinic ?? DEFAULT_CLINIC_CONFIG), ...patch };
        return { clinicConfig: clinic, business: { ...business, clinic } };
      });
      scheduleSave();
      return true;
    },
  };
}

const inUnits = (count: number, { unit }: Pick<ClinicStockItem, "unit">) => `${count} ${unit || "units"}`;
