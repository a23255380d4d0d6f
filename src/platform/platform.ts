import type {
  Camera,
  Clipboard,
  DesktopShell,
  Files,
  Images,
  Microphone,
  Notifications,
  PhoneShell,
  PrintWindows,
  Share,
} from "./device";

/**
 * Everything outside the program, in one object. The app has one made of the browser; a test makes as many devices
 * as it needs, each of which can refuse, fail or stop after the n-th write.
 * Whatever keeps state (store, vault, journal, caches, timers) is made by a factory that receives this object.
 */
export interface Platform {
  /** Small texts that last on the device. */
  storage: KeyValues;
  /** Small texts that last as long as this window. */
  session: KeyValues;
  databases: Databases;
  network: Network;
  page: Page;
  signIn: SignIn;
  print: PrintWindows;
  files: Files;
  share: Share;
  clipboard: Clipboard;
  camera: Camera;
  microphone: Microphone;
  notifications: Notifications;
  images: Images;
  phone: PhoneShell;
  desktop: DesktopShell;
}

/** Key-value texts. Nothing throws: a device may refuse to store, and says so. */
export interface KeyValues {
  get(key: string): string | null;
  /** "ok", "full" when the quota is used up, "refused" for any other failure. */
  set(key: string, value: string): "ok" | "full" | "refused";
  remove(key: string): void;
  keys(): string[];
}

/**
 * The indexed database of the device. `open` rejects where there is none. `onClosed` hears when the device has closed the
 * database by itself, as it does before it deletes it.
 */
export interface Databases {
  open(name: string, version: number, stores: StoreShape[], onClosed?: () => void): Promise<Database>;
}

/** An object store; without a key path, each value is written under a key of its own. */
export interface StoreShape {
  name: string;
  keyPath?: string | string[];
}

export type DatabaseKey = string | number | (string | number)[];

/** Keys from `from` to `to`, both included. */
export interface KeyRange {
  from: DatabaseKey;
  to: DatabaseKey;
}

export type DatabaseChange =
  | { store: string; put: unknown; key?: DatabaseKey }
  | { store: string; remove: DatabaseKey | KeyRange }
  | { store: string; clear: true };

export interface Database {
  get<T>(store: string, key: DatabaseKey): Promise<T | undefined>;
  getAll<T>(store: string, range?: KeyRange): Promise<T[]>;
  keys(store: string, range?: KeyRange): Promise<DatabaseKey[]>;
  /** All changes in one transaction, or none; durable once the promise resolves. */
  write(changes: DatabaseChange[]): Promise<void>;
  close(): void;
}

export interface Network {
  /** False only when the device knows that it has no connection. */
  online(): boolean;
  /**
   * Like the browser's own `fetch`, with a time-out in milliseconds (default 20,000). Rejects when there is no
   * answer, with an error named "TimeoutError" when the time is up. With `untilSilent`, the time begins anew with
   * each piece of the reply, so that a long download may take as long as it needs.
   */
  request(url: string, options?: RequestInit & { timeout?: number; untilSilent?: boolean }): Promise<Response>;
  /** Opens a WebSocket for texts. One that does not open is closed; a bad address throws. */
  openSocket(url: string, listener: SocketListener): Socket;
}

export interface SocketListener {
  onOpen(): void;
  onMessage(text: string): void;
  onClose(code: number): void;
}

export interface Socket {
  /** Dropped unless the socket is open. */
  send(text: string): void;
  close(code: number): void;
}

/** The window that shows the program. */
export interface Page {
  visible(): boolean;
  /** Each returns the function that ends the subscription. */
  onVisibility(listener: (visible: boolean) => void): () => void;
  /**
   * The page is being left, perhaps for good. With `isKept` the browser may halt it as it is; it never goes on, since it
   * loads again when the user comes back.
   */
  onLeave(listener: (isKept: boolean) => void): () => void;
  /**
   * Until the result is called, the browser asks before the page is reloaded, closed or left, and other windows of the
   * device know that this one has something to lose.
   */
  askBeforeLeaving(): () => void;
  /** Whether this window does. */
  asksBeforeLeaving(): boolean;
  /** Whether any window of the device does, also one that sleeps. */
  hasUnsavedWindow(): Promise<boolean>;
  onOnline(listener: () => void): () => void;
  /** Another window changed the device's storage. */
  onStorage(listener: (key: string | null, value: string | null) => void): () => void;
  prefersDark(): boolean;
  onPrefersDark(listener: (dark: boolean) => void): () => void;
  /** Asks the device to keep this program's data; false when it does not promise. */
  keepData(): Promise<boolean>;
  /** Whether `keepData` would put a question to the user, as Firefox does until he has answered. */
  asksToKeepData(): Promise<boolean>;
  /**
   * Takes a lock that only one window of the device holds at a time. `null` when another window has it, unless
   * `steal` takes it away from that one, whose `onLost` is then called. The result gives the lock back.
   */
  holdLock(name: string, options: { steal?: boolean; onLost: () => void }): Promise<(() => void) | null>;
  reload(): void;
  /** The whole address of a page of the program, such as "/terms", for links where there is no router. */
  addressOf(path: string): string;
  /** Opens a web page, a chat, the mail app or a payment app; false for any other address or a blocked window. */
  openUrl(url: string): Promise<boolean>;
  /** The browser's own yes-or-no box. */
  confirm(question: string): boolean;
  /** The browser's own message box. */
  alert(message: string): void;
  /** A short buzz, where the device can. */
  vibrate(milliseconds: number): void;
}

/** A cloud account, as the sign-in service knows it. */
export interface Account {
  uid: string;
  email: string | null;
  displayName: string | null;
}

/** What came of a sign-in for which the page had left. */
export type RedirectResult = { ok: true; user: Account } | { ok: false; user: null; error?: string };

/**
 * The cloud account of this device. Whatever signs in rejects with the service's own message, and with "Firebase not
 * configured" in a build without a sign-in project; there, whoever asks for the account gets null at once.
 */
export interface SignIn {
  configured: boolean;
  /** Null also in the first moments after the start, until the service has read who was signed in. */
  currentUser(): Account | null;
  /** The account as soon as there is one; null when there is none after `timeout` milliseconds (10,000). */
  waitForUser(timeout?: number): Promise<Account | null>;
  /** Tells who is signed in once that is known, then every change. The result ends the subscription. */
  watchAuth(listener: (user: Account | null) => void): () => void;
  /** Proves the account to our servers. Null without an account, or when no token can be had. */
  idToken(forceRefresh?: boolean): Promise<string | null>;
  emailLogin(email: string, password: string): Promise<Account>;
  emailSignup(name: string, email: string, password: string): Promise<Account>;
  /** Has the service mail a link with which to set a new password. */
  passwordReset(email: string): Promise<void>;
  /** In the desktop app the page leaves for Google, so this never settles; `consumeRedirectResult` goes on. */
  googleLogin(): Promise<Account>;
  /** The page has probably just come back from a sign-in. */
  isRedirectLanding(): boolean;
  consumeRedirectResult(): Promise<RedirectResult>;
  /** Why the last sign-in for which the page had left failed. */
  LAST_REDIRECT: { error: string | null };
  /** Deletes the signed-in account at the service. */
  deleteAccount(): Promise<void>;
  logout(): Promise<void>;
}
