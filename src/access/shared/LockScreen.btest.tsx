/*
 * Exercises the lock screen in a real browser, with fake unlock and setupPin in the store and
 * bareDevice standing in for the device services. The cases run from choosing a secret through a
 * staff login that has ended to the fingerprint. Since the store and localStorage outlive a single
 * test, beforeEach resets the shared fields, and tests that change more put it back themselves.
 */
import { beforeEach, describe, expect, it, vi, onTestFinished } from "vitest";
import { page, userEvent } from "vitest/browser";
import { platform, useBiz } from "@/store/useBiz";
import { bareDevice } from "@/test/bareDevice";
import { draw } from "@/test/draw";
import { LockScreen } from "./LockScreen";

/**
 * Opens for 482019 alone, and only after 100 ms, so that the screen goes through a real wait.
 */
const unlock = vi.fn(async (secret: string) => {
  await new Promise((resolve) => setTimeout(resolve, 100));
  return secret === "482019";
});
const setupPin = vi.fn(async () => "biz1");
const button = (name: string) => page.getByRole("button", { name, exact: true });
const secretField = page.getByRole("textbox", { name: "PIN", exact: true });

/**
 * Without a second argument the fingerprint is the one of bareDevice; the fingerprint tests pass
 * their own sensor.
 */
const show = (mode: "setup" | "unlock", fingerprint = bareDevice.fingerprint) =>
  draw(<LockScreen mode={mode} services={{ ...bareDevice, fingerprint }} />);

beforeEach(() => {
  // Forgets the recorded calls but keeps the implementations, so both fakes go on working in the
  // next test.
  vi.clearAllMocks();
  useBiz.setState({ unlock, setupPin, hasVault: true, loginEnded: false, lang: "en" });
});

describe("a new owner", () => {
  // Each row holds the kind, the secret, its confirmation and the expected message. 12345 is one
  // digit short, namaste has seven characters, and 48201948 is long enough for a password but has
  // digits only.
  it.each([
    ["PIN", "12345", "12345", "PIN must be 6–12 digits."],
    ["PIN", "482019", "482018", "PINs do not match."],
    ["Password", "namaste", "namaste", "Password must be 8–64 characters, with at least one letter or symbol."],
    ["Password", "48201948", "48201948", "Password must be 8–64 characters, with at least one letter or symbol."],
  ])("is told why this %s will not do: %s, then %s", async (kind, secret, confirmation, message) => {
    show("setup");
    if (kind === "Password") await button("Use a password instead").click();
    await userEvent.fill(page.getByLabelText(kind, { exact: true }), secret);
    await userEvent.fill(page.getByLabelText(`Confirm ${kind === "PIN" ? kind : "password"}`), confirmation);
    await userEvent.keyboard("{Enter}");
    await expect.element(page.getByRole("alert")).toHaveTextContent(message);
    expect(setupPin).not.toHaveBeenCalled();
  });

  it("types with the pad into the field used last, and is led to the second one", async () => {
    show("setup");
    // Seven digits go in and Backspace takes the last, which leaves 482019. The first press on the
    // button moves on to the confirmation, the second one creates the vault.
    for (const digit of "4820199") await button(digit).click();
    await button("Backspace").click();
    await button("Create secure vault").click();
    for (const digit of "482019") await button(digit).click();
    await button("Create secure vault").click();
    expect(setupPin).toHaveBeenCalledExactlyOnceWith("482019", { demo: false });
  });
});

it("tells a member whose login has ended why, beside the staff login", async () => {
  // Set before drawing, because the screen picks its first tab from this value only once.
  useBiz.setState({ loginEnded: true });
  show("unlock");
  await expect.element(page.getByText(/The owner has turned off your login/)).toBeVisible();
  await expect.element(page.getByLabelText(/email/i)).toBeVisible();
});

const ravi = { uid: "u1", name: "Ravi", email: "ravi@sri.in" };
// The columns are the signed-in user, whether the service asks for a sign-in, whether the phone is
// for staff alone, and how many sign-in buttons must appear. The button needs both flags: the last
// two rows each lack one and expect 0.
it.each([
  ["another member on a phone for staff", ravi, true, true, 1],
  ["another member on such a phone that goes on without an account", null, true, true, 1],
  ["the one who is signed in", ravi, false, true, 0],
  ["a member on the owner's device", ravi, true, false, 0],
])("leads to the sign-in page after a refused login: %s", async (_, user, needSignIn, isForStaff, ways) => {
  const reload = vi.spyOn(platform.page, "reload").mockImplementation(() => useBiz.setState({ loginEnded: false }));
  // Kept so that the store gets its own function back, even when the test fails halfway.
  const { isForStaffAlone } = useBiz.getState();
  onTestFinished(() => useBiz.setState({ user: null, isForStaffAlone }));
  useBiz.setState({ user, loginEnded: true, isForStaffAlone: () => isForStaff });
  // When needSignIn is false, the spread adds nothing and the answer has no such key at all.
  const staffCloudLogin = async () => ({ ok: false, ...(needSignIn && { needSignIn }) }) as const;
  draw(<LockScreen mode="unlock" services={{ ...bareDevice, staffCloudLogin }} />);
  await userEvent.fill(page.getByLabelText("Login email"), "meena@sri.in");
  await userEvent.fill(page.getByLabelText("Staff PIN"), "335577");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("alert")).toBeVisible();
  const signIn = button("Sign in with this email");
  expect(signIn.elements()).toHaveLength(ways);
  if (!ways) return;
  await signIn.click();
  // With a user the press signs him out and needs no reload; without one there is nobody to sign
  // out, and the page reloads once.
  expect(reload.mock.calls).toHaveLength(user ? 0 : 1);
  expect(useBiz.getState()).toMatchObject({ user: null, loginEnded: false });
});

it("asks for a password once another window has put one in place of the PIN", async () => {
  show("unlock");
  await userEvent.fill(secretField, "4820");
  localStorage.setItem("ravelkit.pass", "1");
  // Browsers send a storage event only to the other windows of a site, so the test dispatches it
  // here by hand.
  dispatchEvent(new StorageEvent("storage", { key: "ravelkit.pass", newValue: "1", storageArea: localStorage }));
  await expect.element(page.getByLabelText("Password", { exact: true })).toHaveValue("");
  // Removed again, or later tests would meet a password field where they look for the PIN.
  localStorage.removeItem("ravelkit.pass");
});

describe("fingerprint", () => {
  // A sensor that hands out the given PIN, or null for a refusal. Its bioDisable really turns
  // bioOn to false, so the screen can see the change.
  const sensor = (pin: string | null) => {
    let isOn = true;
    return {
      bioOn: () => isOn,
      bioGetPin: vi.fn(async () => pin),
      bioDisable: vi.fn(async () => void (isOn = false)),
      markOfferAfterPin: vi.fn(),
      takeOffer: vi.fn(() => true),
    };
  };

  it("is asked for once by itself, and stays on offer after a refusal", async () => {
    const finger = sensor(null);
    show("unlock", finger);
    await expect.element(button("Open with fingerprint")).toBeVisible();
    // Draws with the same sensor, so a second request by itself would raise the count of bioGetPin
    // to two.
    show("unlock", finger);
    expect(finger.bioGetPin).toHaveBeenCalledOnce();
    expect(page.getByRole("alert").elements()).toEqual([]);
  });

  it("is given up when its PIN no longer opens the vault", async () => {
    // unlock takes 482019 only, so the stored 111111 is refused. With no second business in the
    // store, the sensor is turned off.
    const finger = sensor("111111");
    show("unlock", finger);
    await expect.element(page.getByRole("alert")).toHaveTextContent("Your PIN has changed.");
    expect(finger.bioDisable).toHaveBeenCalledOnce();
    expect(button("Open with fingerprint").elements()).toEqual([]);
  });

  it("keeps a PIN that may be the only one left for another business", async () => {
    // With two businesses, 111111 may still open the other one. The button goes away for b1,
    // returns once b2 is active, and bioDisable is not called.
    const businesses = ["b1", "b2"].map((id) => ({ id, name: id, updatedAt: "" }));
    useBiz.setState({ businesses, activeBizId: "b1" });
    onTestFinished(() => useBiz.setState({ businesses: [], activeBizId: null }));
    const finger = sensor("111111");
    show("unlock", finger);
    await expect.element(page.getByRole("alert")).toHaveTextContent("Wrong PIN.");
    expect(button("Open with fingerprint").elements()).toEqual([]);
    useBiz.setState({ activeBizId: "b2" });
    await expect.element(button("Open with fingerprint")).toBeVisible();
    expect(finger.bioDisable).not.toHaveBeenCalled();
  });

  it("is offered after a right PIN only", async () => {
    const finger = { ...sensor(null), bioOn: () => false };
    show("unlock", finger);
    await userEvent.fill(secretField, "111111");
    // The second press comes while the first is still tried.
    let answer!: (isRight: boolean) => void;
    // Holds back the first try until answer is called, so the second Enter falls into the wait.
    // Later tries use the 100 ms fake again.
    unlock.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)));
    await userEvent.keyboard("{Enter}{Enter}");
    answer(false);
    await expect.element(page.getByRole("alert")).toHaveTextContent("Wrong PIN. Try again.");
    expect(finger.takeOffer).toHaveBeenCalledOnce();
    await userEvent.fill(secretField, "482019");
    await userEvent.keyboard("{Enter}");
    // One call for the double Enter and one for the right PIN; a second call from the double press
    // would make three.
    await expect.poll(() => unlock).toHaveBeenCalledTimes(2);
    expect(finger.markOfferAfterPin).toHaveBeenCalledTimes(2);
    // Still one, as it was after the wrong PIN, while markOfferAfterPin has run for both tries.
    expect(finger.takeOffer).toHaveBeenCalledOnce();
  });
});
