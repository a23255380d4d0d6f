import { randomBytes } from "node:crypto";
import { existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";

const GOOGLE_KEYS = "https://www.googleapis.com/service_accounts/v1/jwk/securetoken@system.gserviceaccount.com";

/** What the routes must know. */
export interface Settings {
  /** Admits the emulator's unsigned tokens, prints mail and binds to loopback. */
  development: boolean;
  /** The sign-in project whose ID tokens count. */
  projectId: string;
  /** Where the keys are published that sign those tokens. */
  keysUrl: string;
  /** 32 bytes; whatever arrives readable is stored under it. */
  storageKey: Buffer;
}

/** What a running server must know besides. */
export interface HostSettings extends Settings {
  host: string;
  port: number;
  databaseUrl?: string;
  /** Where the built-in database lives when there is no `databaseUrl`. */
  dataFolder: string;
  /** Absent in development, where mail is printed. */
  mail?: { url: string; from: string };
}

/** A reason not to start, in one line for whoever runs the server. */
export class StartError extends Error {}

type Environment = Record<string, string | undefined>;

const NEEDED = {
  FIREBASE_PROJECT_ID: "the id of the sign-in project",
  SMTP_URL: "the mail server, as smtps://user:password@host",
  MAIL_FROM: "the sender of the mails",
  STORAGE_KEY: "32 random bytes in base64, from `openssl rand -base64 32`",
};

/** Reads the settings from the environment; throws a `StartError` that names what is missing. */
export function readSettings(env: Environment): HostSettings {
  const development = env.API_DEVELOPMENT === "1";
  const missing = Object.entries(NEEDED).filter(([name]) => !env[name]);
  if (!development && missing.length > 0)
    throw new StartError(`Set ${missing.map(([name, meaning]) => `${name} (${meaning})`).join(", ")}.`);

  const port = Number(env.PORT || 8787);
  if (!Number.isInteger(port) || port < 0 || port > 65_535) throw new StartError("PORT must be a port number.");
  if (!development && !/^smtps?:\/\//.test(env.SMTP_URL!)) throw new StartError(`SMTP_URL must be ${NEEDED.SMTP_URL}.`);
  const dataFolder = env.DATA_FOLDER || ".cloud";
  const storageKey = Buffer.from(env.STORAGE_KEY || keyKeptIn(dataFolder), "base64");
  if (storageKey.length !== 32) throw new StartError(`STORAGE_KEY must be ${NEEDED.STORAGE_KEY}.`);

  return {
    development,
    projectId: env.FIREBASE_PROJECT_ID || "demo-local",
    keysUrl: GOOGLE_KEYS,
    storageKey,
    host: development ? "127.0.0.1" : env.HOST || "0.0.0.0",
    port,
    databaseUrl: env.DATABASE_URL || undefined,
    dataFolder,
    mail: development ? undefined : { url: env.SMTP_URL!, from: env.MAIL_FROM! },
  };
}

// Only in development: a key that lies beside its data protects nothing.
function keyKeptIn(folder: string): string {
  const file = join(folder, "development-key");
  mkdirSync(folder, { recursive: true });
  if (!existsSync(file)) writeFileSync(file, randomBytes(32).toString("base64"), { mode: 0o600 });
  return readFileSync(file, "utf8");
}
