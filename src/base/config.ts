/**
 * Everything that is fixed when the program is built. The only place that reads build settings: environment variables
 * whose names begin with NEXT_PUBLIC_. With none set, the program needs no server and no account.
 */

// The build itself reads this file too, for the content policy; there the settings are still in the process.
const settings: Record<string, unknown> = import.meta.env ?? process.env;

function setting(name: string, standard = ""): string {
  const value = settings[`NEXT_PUBLIC_${name}`];
  return typeof value === "string" && value.trim() ? value.trim() : standard;
}

const address = (name: string, standard = "") => setting(name, standard).replace(/\/+$/, "");

/** The distributor edition; off with NEXT_PUBLIC_HATU=0. */
export const IS_HATU = setting("HATU", "1") !== "0";
/** The build that runs inside the desktop app shell. */
export const IS_DESKTOP = setting("DESKTOP") === "1";

/** The folder of the web server in which the program will lie; only the not-found page needs to know it. */
export const SERVER_FOLDER = setting("FOLDER", "/");

export const APP_ID = setting("APP_ID", IS_HATU ? "hatu" : "ravelkit");
/** The name in file and folder names. */
export const APP_SLUG = setting("APP_SLUG", IS_HATU ? "hatuvesk" : "ravelkit");
export const APP_NAME = setting("APP_NAME", IS_HATU ? "Hatu Vesk" : "Ravelkit");
export const APP_LOGO =
  setting("APP_LOGO") ||
  (IS_HATU ? new URL("./logo.svg", import.meta.url) : new URL("./logo-general.svg", import.meta.url)).href;
/** Empty when the maker offers no support by e-mail: leave out the line that would name it. */
export const SUPPORT_EMAIL = setting("SUPPORT_EMAIL");
/** The maker's WhatsApp number. Empty: leave out the link that would lead there. */
export const SUPPORT_WHATSAPP = setting("SUPPORT_WHATSAPP");

/** The routes that the menus of the distributor edition show. */
export const HATU_PATHS: readonly string[] = [
  "/",
  "/invoices",
  "/crm",
  "/orders",
  "/inventory",
  "/purchases",
  "/more",
  "/staff",
  "/bank",
  "/calculator",
  "/analytics",
  "/reports",
  "/expenses",
  "/assets",
  "/audit",
  "/help",
  "/settings",
];

/** The maker's website (e-mail, templates, news, assistant). Empty: there is none, and whoever needs it says so. */
export const WEBSITE_BASE = address("WEBSITE");
/** How the keys begin that the website issues: three small letters and an underscore. */
export const WEBSITE_KEY_PREFIX = setting("WEBSITE_KEY_PREFIX", "rvk_");
/** The maker's API server (cloud backup, live sync, order links). Empty: there is none, and whoever needs it says so. */
export const MAKER_API_BASE = address("RAVELKIT_API");
/** Where a party opens the order link that it was sent. */
export const ORDER_LINK_BASE = address("ORDER_LINK_BASE", MAKER_API_BASE);
/** With 1, the team's chat also reads messages of the first version, whose key holds no secret. */
export const CHAT_READS_V1 = setting("CHAT_READS_V1") === "1";
/** Where new releases are published. Empty: the program never looks for one. */
export const UPDATE_HOST = address("UPDATE_HOST");
export const UPDATE_MANIFEST =
  setting("UPDATE_MANIFEST") || (UPDATE_HOST && `${UPDATE_HOST}${IS_HATU ? "/hatuvesk" : ""}/version.json`);
/** The public key of whoever publishes releases (docs/publishing-updates.md). Empty: no signature verifies. */
export const OTA_PUBLIC_KEY = setting("OTA_PUBLIC_KEY");

/** The cloud sign-in project; there is no cloud account while the key, the project or the app is empty. */
export const SIGN_IN_PROJECT = {
  apiKey: setting("FIREBASE_API_KEY"),
  authDomain: setting("FIREBASE_AUTH_DOMAIN"),
  projectId: setting("FIREBASE_PROJECT_ID"),
  storageBucket: setting("FIREBASE_STORAGE_BUCKET"),
  messagingSenderId: setting("FIREBASE_MESSAGING_SENDER_ID"),
  appId: setting("FIREBASE_APP_ID"),
};
export const SIGN_IN_CONFIGURED = Boolean(SIGN_IN_PROJECT.apiKey && SIGN_IN_PROJECT.projectId && SIGN_IN_PROJECT.appId);
/** An emulator that stands in for the project's service, in development and tests. */
export const SIGN_IN_EMULATOR = address("FIREBASE_EMULATOR");

/** The owner's backup bucket: the address of an account's object storage, "*" standing for the account id. */
export const OBJECT_STORAGE = address("OBJECT_STORAGE", "https://*.r2.cloudflarestorage.com");

/** Where the user uploads the tax files. The program itself never talks to these. */
export const TAX_PORTALS = {
  gst: address("GST_PORTAL", "https://www.gst.gov.in"),
  einv: address("EINVOICE_PORTAL", "https://einvoice1.gst.gov.in"),
  ewb: address("EWAYBILL_PORTAL", "https://ewaybillgst.gov.in"),
};

/** Where the script of the market strip comes from. It runs in a sandboxed page of its own, never in the program. */
export const MARKET_TICKER = address("MARKET_TICKER", "https://s3.tradingview.com");

/** The street map on which the lead finder's links open. The program itself never talks to it. */
export const MAP_LINK_HOST = address("MAP_LINK_HOST", "https://www.google.com");

/** Public services anybody may ask: for PIN codes, for barcodes, and the last three for the lead finder. */
export const PUBLIC_LOOKUPS = {
  pinCodes: address("PIN_CODES", "https://api.postalpincode.in"),
  food: address("FOOD_FACTS", "https://world.openfoodfacts.org"),
  beauty: address("BEAUTY_FACTS", "https://world.openbeautyfacts.org"),
  places: address("PLACES", "https://nominatim.openstreetmap.org"),
  maps: address("MAPS", "https://overpass-api.de"),
  mapsMirror: address("MAPS_MIRROR", "https://overpass.kumi.systems"),
};
