import type { Session } from "@/store/session/sessionFields";
import { mayOpen } from "@/navigation/routePermissions";

const DOORS = ["loading", "signIn", "twoFactor", "firstRun", "lock"] as const;

/** The gates before anybody is let in. */
export type DoorGate = (typeof DOORS)[number];

/** What the user sees: a gate that is still closed, the page in its frame, or a page that needs no frame. */
export type Gate = DoorGate | "addBusiness" | "firstBusiness" | "pickBusiness" | "noAccess" | "frame" | "bare";

export const isDoor = (gate: Gate): gate is DoorGate => DOORS.some((door) => door === gate);

export interface GateState {
  path: string;
  /** The device has been looked through. */
  hydrated: boolean;
  /** The cloud account: "none" while this build has none to sign in to, or the user went on without. */
  account: "none" | "checking" | "missing" | "unproven" | "signedIn";
  hasVault: boolean;
  locked: boolean;
  /** The picker asked for a new business. */
  addingBusiness: boolean;
  /** There is no business yet, or only the empty one of a new device. */
  needsBusiness: boolean;
  pickBiz: boolean;
  session: Session | null;
}

/** Anybody may read these, also before there is a business. */
const POLICIES = ["/terms", "/privacy", "/data-policy"];

/** The first gate that is closed, in their fixed order. */
export function gateFor(state: GateState): Gate {
  const { path, account } = state;
  if (POLICIES.includes(path)) return "bare";
  if (!state.hydrated || account === "checking") return "loading";
  // This page only sends on to the first one, which asks for everything itself.
  const isPassing = path === "/tutorial";
  if (!isPassing) {
    if (account === "missing") return "signIn";
    if (account === "unproven") return "twoFactor";
    if (!state.hasVault) return "firstRun";
    if (state.locked) return "lock";
  }
  if (state.addingBusiness) return "addBusiness";
  if (state.needsBusiness && !isPassing) return "firstBusiness";
  if (state.pickBiz) return "pickBusiness";
  if (!mayOpen(state.session, path)) return "noAccess";
  return isPassing ? "bare" : "frame";
}
