import { APP_NAME } from "@/base/config";
import type { TextKey } from "@/language/texts";

/** What the program promises its users. The points are numbered in this order, and stay English. */
export type Points = (t: (key: TextKey) => string) => (readonly [heading: string, text: string])[];

export const privacyPoints: Points = (t) => [
  [
    "We cannot see your data.",
    "All business data is encrypted on your device with AES-256-GCM, under a key derived from your PIN with PBKDF2 and 600,000 iterations. We never receive your PIN, your key or your plain data.",
  ],
  [
    "What leaves your device.",
    `Only what you turn on: encrypted backups to the ${APP_NAME} cloud servers while you are signed in (ciphertext only), and messages you choose to send through WhatsApp or e-mail links, which fall under those platforms' policies.`,
  ],
  ["No accounts, no tracking.", t("lg_no_track")],
  [
    "Your rights (incl. India's DPDP Act).",
    "You can see, correct, export or permanently erase your data at any time from Settings. Using your customers' data for marketing needs their separate consent, and the app never does it by itself.",
  ],
  [
    "Data retention.",
    "Your data stays until you erase it. Cloud backups stay until you delete them from Settings > Privacy (delete cloud data).",
  ],
  [
    "Children & staff data.",
    "If you store details of your employees (phone, Aadhaar, bank), you must have their consent as the law requires.",
  ],
];

export const termsPoints: Points = () => [
  [
    `What ${APP_NAME} is.`,
    `A business management tool that runs in your browser. Your data is encrypted with a PIN that only you know and kept on your device. When you sign in, it is backed up, still encrypted, to the ${APP_NAME} cloud servers.`,
  ],
  [
    "Your responsibilities.",
    "You are responsible for remembering your PIN (a lost PIN cannot be restored), for the accuracy of the sales, salary and tax data you enter, and for complying with GST, labour and tax law, with the advice of a chartered accountant. GST, EMI and SIP calculations are estimates, not financial advice.",
  ],
  [
    "No lock-in.",
    "You can export your complete data, free, at any time from Settings. Deleting the app's data erases everything for good.",
  ],
  [
    "Availability.",
    'The app is provided "as is". Its core features work offline in your browser; cloud backup and sync between devices need the internet and a signed-in account.',
  ],
  [
    "Fair use.",
    "Do not use the app to spam your contacts through WhatsApp or e-mail links. Messaging follows those platforms' own policies.",
  ],
  [
    "Changes.",
    `These terms may change with new versions of the app, and continued use means that you accept them. Questions go to the ${APP_NAME} team.`,
  ],
];

export const dataPoints: Points = (t) => [
  [
    "Where data lives.",
    `The primary copy is the encrypted vault on your device (AES-256-GCM). The optional copy is on the ${APP_NAME} cloud servers, only while you are signed in and only as ciphertext.`,
  ],
  [
    "Encryption.",
    "Your PIN goes through PBKDF2-SHA256, with 600k iterations and a random 16-byte salt, to give an AES-GCM-256 key. Every save uses a fresh random IV. A wrong PIN cannot decrypt: there is no backdoor and no recovery.",
  ],
  [
    "Cloud sync.",
    "The server accepts only signed-in requests for your own account, and stores opaque encrypted copies of each business. It never decrypts, logs or inspects their content. Your devices merge their changes on the device itself.",
  ],
  [
    "Export & portability.",
    "One tap gives you a readable JSON export or CSV reports, so your accountant gets clean files and moving to Tally or Excel takes minutes.",
  ],
  [
    "Deletion.",
    `${t("lg_erase")} wipes the local vault and its keys at once. Cloud copies are deleted from Settings > Privacy (delete cloud data).`,
  ],
  [
    "Breach posture.",
    "A stolen device or a leaked cloud backup yields only AES-256 ciphertext. A 6-digit PIN resists casual guessing: use 6 digits, and do not share them.",
  ],
];
