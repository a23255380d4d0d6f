import { randomBytes } from "node:crypto";
import { existsSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { createTokenCheck } from "../api/access/identity.ts";
import { Refusal } from "../api/http/refusal.ts";
import { createSealing } from "../api/sealing.ts";
import { readSettings } from "../api/settings.ts";

export interface Place {
  /** The sign-in project whose ID tokens count. */
  project: string;
  /** Where things are kept; without one, in memory. */
  file?: string;
}

export type Services = ReturnType<typeof createServices>;

/** What the routes of the stand-in share: who is calling, and lists that outlive a restart. */
export function createServices({ project, file }: Place) {
  const key = randomBytes(32).toString("base64");
  const settings = readSettings({ API_DEVELOPMENT: "1", FIREBASE_PROJECT_ID: project, STORAGE_KEY: key });
  const checkToken = createTokenCheck(settings, createSealing(settings.storageKey));
  let saved = file && existsSync(file) ? readFileSync(file, "utf8") : "{}";
  const lists = JSON.parse(saved) as Record<string, unknown[]>;

  return {
    /** The account whose ID token the request carries; any other request is refused. */
    accountOf: (request: Request) =>
      checkToken(request.headers.get("authorization") ?? undefined).catch(() => {
        throw new Refusal(401, "SIGNED_OUT", "Sign in first.");
      }),

    /** The list of this name. Change it in place: it is saved after each request. */
    keep: <Entry>(name: string) => (lists[name] ??= []) as Entry[],

    save() {
      const text = file && JSON.stringify(lists);
      if (!text || text === saved) return;
      writeFileSync(`${file}.new`, text);
      renameSync(`${file}.new`, file);
      saved = text;
    },
  };
}
