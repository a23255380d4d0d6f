import { expect, it } from "vitest";
import { todayISO } from "@/base/dates";
import { idOf } from "@/base/lists";
import type { Equipment } from "@/store/records/clinic";
import { findMachines, machineCounts, machineFrom, noMachine } from "./machines";

const aMachine = (fields: Partial<Equipment>) => ({ id: "m", name: "ECG", ...fields });

it.each([
  [{ status: "Operational", nextServiceDueDate: "" }, [1, 0, 0]],
  [{ status: "operational", nextServiceDueDate: "", nextServiceDate: "2026-10-01" }, [1, 1, 0]],
  [{ status: "Operational", nextServiceDueDate: "2026-10-02", nextServiceDate: "2026-10-01" }, [1, 0, 0]],
  [{ status: "needs_calibration" }, [0, 1, 0]],
  [{ status: "Calibration Due", nextServiceDueDate: "2026-10-01" }, [0, 1, 0]],
  [{ status: "under_maintenance", nextServiceDueDate: "2026-10-01" }, [0, 1, 1]],
])("counts %o just after 00:00 UTC of 1 October", (fields, [operational, due, inRepair]) => {
  expect(machineCounts([aMachine(fields)], Date.parse("2026-10-01T00:01Z"))).toEqual({ operational, due, inRepair });
});

it.each([
  [{ search: " sn-1 " }, ["a"]],
  [{ search: "trace" }, ["b"]],
  [{ search: "bay" }, ["b"]],
  [{ search: "hridam" }, ["b"]],
  [{ search: "ecg", category: "Diagnostic" }, ["a"]],
])("finds machines by %o, the second of a pair of fields only without the first", (filter, ids) => {
  const second = { modelNo: "Trace 12", location: "Bay", serviceProvider: "Hridam" };
  const machines = [
    aMachine({
      id: "a",
      category: "Diagnostic",
      modelSerial: "SN-1",
      roomLocation: "OT",
      amcVendor: "Vaspa",
      ...second,
    }),
    aMachine({ id: "b", category: "diagnostic", ...second }),
  ];
  expect(findMachines(machines, filter).map(idOf)).toEqual(ids);
});

it("writes both of each pair of fields, and fills in what the form leaves empty", () => {
  const typed = { name: " ECG ", modelSerial: "sn-1 ", nextServiceDueDate: "2027-01-20" };
  expect(machineFrom({ ...noMachine(), ...typed, roomLocation: "", lastServiceDate: "" })).toEqual({
    name: "ECG",
    category: "Diagnostic",
    status: "Operational",
    modelSerial: "sn-1 ",
    modelNo: "sn-1 ",
    roomLocation: "OPD Chamber",
    location: "OPD Chamber",
    lastServiceDate: todayISO(),
    nextServiceDueDate: "2027-01-20",
    nextServiceDate: "2027-01-20",
    amcVendor: "In-house Technician",
    amcContact: "",
    notes: "",
  });
});
