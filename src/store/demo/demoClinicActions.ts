/*
 * Puts the sample clinic's records into the store, either in the clinic that is open or in a
 * sample clinic that it opens or creates first. Since the open business can change during each
 * wait, load checks it again before it writes. Outcomes, including thrown errors, come back as
 * values, and calls that overlap share one run.
 */
import { counted } from "@/base/counted";
import { isClinic } from "../clinic/config";
import type { Slice } from "../slice";

type DemoOutcome = { ok: true } | { ok: false; error: string };

export interface DemoClinicActions {
  /** In a clinic, replaces its records by the samples. From any other business, opens or creates the sample clinic. */
  loadDemoClinic(): Promise<DemoOutcome>;
}

const FAILED = "Failed to load demo clinic";

export function demoClinicActions({ get, set, scheduleSave }: Slice): DemoClinicActions {
  let running: Promise<DemoOutcome> | undefined;
  // Needs the owner's session as well as the same business. An empty or null id fails, which
  // covers a creation that returned no id.
  const isOpen = (id: string | null) => Boolean(id) && get().activeBizId === id && get().session?.kind === "owner";

  async function load(): Promise<DemoOutcome> {
    let id = get().activeBizId;
    if (!isOpen(id)) return { ok: false, error: "Unlock first" };
    const { DEMO_CLINIC, createDemoClinicState } = await import("./demoClinic");
    if (isOpen(id) && !isClinic(get().business)) {
      const known = get().businesses.find(({ name, deletedAt }) => name === DEMO_CLINIC.name && !deletedAt);
      // A known sample clinic is only opened, so changes made in it are kept.
      if (known) return (await get().switchBusiness(known.id)) ? { ok: true } : { ok: false, error: FAILED };
      id = await get().createBusiness(DEMO_CLINIC);
    }
    // Whatever else is open by now holds real patients.
    if (!isOpen(id)) return { ok: false, error: FAILED };
    // Read before set, which replaces these lists; the log entry below needs the old counts.
    const { business, clinicPatients, clinicPrescriptions, clinicDocuments } = get();
    const { name, owner, clinic } = business;
    set({
      ...createDemoClinicState(name || DEMO_CLINIC.name, owner || DEMO_CLINIC.owner),
      ...(clinic && { clinicConfig: clinic }),
    });
    const gone = [
      counted(clinicPatients.length, "patient"),
      counted(clinicPrescriptions.length, "prescription"),
      counted(clinicDocuments.length, "document"),
    ];
    // A newly created clinic has nothing to lose, so it gets no log entry.
    if (clinicPatients.length + clinicPrescriptions.length + clinicDocuments.length > 0)
      get().addAuditLog({
        action: "clinic.records_replaced",
        module: "clinic",
        entityType: "business",
        entityId: id!,
        summary: `Replaced by sample records: ${gone.join(", ")}`,
      });
    scheduleSave();
    return { ok: true };
  }

  return {
    // Cleared after success and failure alike, so a later call starts afresh.
    loadDemoClinic: () =>
      (running ??= load()
        .catch((error: unknown): DemoOutcome => ({
          ok: false,
          error: (error instanceof Error && error.message) || FAILED,
        }))
        .finally(() => (running = undefined))),
  };
}
