import { IS_HATU } from "@/base/config";
import { recoveryOf } from "../profile/recoveryFields";
import type { Slice } from "../slice";
import { startingDocument } from "./startingDocument";

type Failure = { ok: false; error: string };

/** The samples arrive on demand. None is written into a business that was opened while they were on their way. */
export interface DemoActions {
  /** Replaces everything in the open business by the sample shop. Only the general edition has one. */
  loadDemo(): Promise<{ ok: true } | Failure>;
  /** Opens the sample jeweller, made first when the device has none, and answers its id; null when that cannot be. */
  loadJewelleryDemo(): Promise<string | null>;
  /** Adds the sample school to the open business, once. */
  loadDemoSchool(): Promise<{ ok: true; stats: string } | Failure>;
}

const FAILED = "Demo failed";
const refuse = (error: string): Failure => ({ ok: false, error });
const demoFailure = (error: unknown) => refuse((error instanceof Error && error.message) || FAILED);
const LOCKED = refuse("Unlock first");
const CLOSED = refuse("The business was closed meanwhile. Nothing was changed.");

export function demoActions({ get, set, scheduleSave, saveNow }: Slice): DemoActions {
  let openingJeweller: Promise<string | null> | undefined;
  const isOwnerIn = (id: string | null) => !get().locked && get().session?.kind === "owner" && get().activeBizId === id;

  async function loadShop() {
    const id = get().activeBizId;
    if (IS_HATU) return refuse("This edition has no sample shop.");
    if (!id || !isOwnerIn(id)) return LOCKED;
    const shop = await startingDocument(true);
    if (!isOwnerIn(id)) return CLOSED;
    set({ ...shop, business: { ...shop.business, ...recoveryOf(get().business) } });
    scheduleSave();
    await saveNow();
    return { ok: true } as const;
  }

  async function openJeweller() {
    const startedIn = get().activeBizId;
    if (!isOwnerIn(startedIn)) return null;
    const { DEMO_JEWELLER, demoJeweller, demoJewelleryDay } = await import("./demoJewellery");
    if (!isOwnerIn(startedIn)) return null;
    const known = get().businesses.find(({ name, deletedAt }) => name === DEMO_JEWELLER && !deletedAt);
    if (known && !(await get().switchBusiness(known.id))) return null;
    const id = known?.id ?? (await get().createBusiness(demoJeweller()));
    if (!isOwnerIn(id)) return null;
    // One that is still empty was made just before a lock, and gets its samples now.
    const { contacts, sales, jewellerySales } = get();
    if (contacts.length + sales.length + jewellerySales.length > 0) return id;
    const { customers, bills } = demoJewelleryDay();
    for (const customer of customers) get().crmAdd("contacts", customer);
    for (const bill of bills) get().addJewellerySale(bill);
    await saveNow();
    return id;
  }

  async function loadSchool() {
    const id = get().activeBizId;
    if (!id || !isOwnerIn(id)) return LOCKED;
    const { buildDemoSchool, withDemoSchool } = await import("./demoSchool");
    if (!isOwnerIn(id)) return CLOSED;
    const school = buildDemoSchool();
    const { schoolClasses, sections, students, staff } = school;
    if (get().schoolClasses.some((own) => own.id === schoolClasses[0].id))
      return refuse("This business has the demo school already.");
    set(withDemoSchool(get(), school));
    scheduleSave();
    await saveNow();
    const stats = `${schoolClasses.length} classes · ${sections.length} sections · ${students.length} students · ${staff.length} staff`;
    return { ok: true, stats } as const;
  }

  return {
    loadDemo: () => loadShop().catch(demoFailure),
    loadJewelleryDemo: () => (openingJeweller ??= openJeweller().finally(() => (openingJeweller = undefined))),
    loadDemoSchool: () => loadSchool().catch(demoFailure),
  };
}
