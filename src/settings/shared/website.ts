import { platform, useBiz } from "@/store/useBiz";
import { createWebsiteClient } from "./websiteClient";
import { createErrands } from "./errands";

/** This device's client of the maker's website. */
export const website = createWebsiteClient(platform, useBiz.getState);

/** What it does unasked; reached through `websiteErrand`. */
export const errands = createErrands(website, useBiz.getState, platform.session);
