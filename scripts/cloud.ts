// Hatu Vesk with accounts, sync and order links, all on this machine: npm run cloud (PORT chooses other ports).
import { fileURLToPath } from "node:url";
import { printingMailer } from "../servers/api/mail.ts";
import { startLocalCloud } from "../servers/local.ts";
import { makeBuild } from "./builds.mjs";

const parent = process.ppid;
const port = Number(process.env.PORT) || 4180;
const folder = process.env.DATA_FOLDER || fileURLToPath(new URL("../.cloud", import.meta.url));

// The ports first: a second start must not rebuild the files under the one that is running.
const cloud = await startLocalCloud({ port, folder, mailer: printingMailer }).catch((error: NodeJS.ErrnoException) => {
  const isBusy = error.code === "EADDRINUSE";
  console.error(isBusy ? `Port ${port} or one of the next is busy. Does the cloud run already?` : error.message);
  process.exit(1);
});

let stopping: Promise<never> | undefined;
const stop = (code: number) => (stopping ??= cloud.stop().then(() => process.exit(code)));
for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"]) process.on(signal, () => void stop(0));
// A signal to npm alone ends the shell between it and this process, which would stay behind.
setInterval(() => process.ppid !== parent && void stop(0), 500);
console.log("Building Hatu Vesk…");
if (!makeBuild("cloud")) await stop(1);

console.log(`
Hatu Vesk runs at ${cloud.address} with a cloud of its own, kept in ${folder}.
Sign up with any address: its mails are printed here. A private window is a second device.
For a backup bucket that lasts as long as this run, enter this in the browser's console and unlock:
localStorage["ravelkit.r2cfg"] = '${JSON.stringify(cloud.servers.bucket.settings)}'
Stop it with Ctrl+C.`);
