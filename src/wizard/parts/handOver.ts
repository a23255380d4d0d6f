import type { Business } from "@/store/records/business";

/** Takes the finished profile over. The wizard stays as it is until its caller closes it. */
export type OnDone = (profile: Business, loadSample: boolean, loadSchoolSample?: boolean) => void | Promise<void>;

/** How long a draft waits for the owner to go on, in milliseconds. */
export const DRAFT_KEPT_MS = 7 * 24 * 60 * 60 * 1000;
