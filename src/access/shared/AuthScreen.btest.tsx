/*
 * Draws the sign-in screen in a real browser with the platform's sign-in calls replaced by spies.
 * The cases cover a Google login that answers late, an account already signed in, and the same
 * account on a phone for staff. What counts is the user handed to onSignIn, or which buttons are
 * on offer.
 */
import { afterEach, expect, it, vi } from "vitest";
import { page } from "vitest/browser";
import type { Account } from "@/platform/platform";
import { platform, useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { AuthScreen } from "./AuthScreen";

/**
 * Has no display name, so USER below expects "Owner" in its place.
 */
const ACCOUNT: Account = { uid: "u1", email: "asha@example.com", displayName: null };
const USER = { uid: "u1", email: "asha@example.com", name: "Owner" };

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it("frees the form when Google stays silent for 45 seconds, and still takes its late answer", async () => {
  // The promise hands over its resolve function as soon as it is built, so by the time of the
  // click, answer settles the pending login.
  let answer = (_: Account) => {};
  vi.spyOn(platform.signIn, "googleLogin").mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const onSignIn = vi.fn();
  draw(<AuthScreen onSignIn={onSignIn} />);
  const create = page.getByRole("button", { name: "Create account" });
  await expect.element(create).toBeEnabled();

  // Faked only after the form is ready and before the click, so that the 45-second timer starts on
  // the fake clock. Other clocks stay real.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  await page.getByRole("button", { name: "Continue with Google" }).click();
  await expect.element(page.getByRole("button", { name: "Please wait." })).toBeDisabled();
  vi.advanceTimersByTime(45_000);
  await expect.element(page.getByRole("alert")).toHaveTextContent("Google sign-in did not finish.");
  await expect.element(create).toBeEnabled();

  answer(ACCOUNT);
  await expect.poll(() => onSignIn.mock.calls).toEqual([[USER]]);
});

it("offers to go on with an account that the service holds already", async () => {
  vi.spyOn(platform.signIn, "currentUser").mockReturnValue(ACCOUNT);
  const onSignIn = vi.fn();
  draw(<AuthScreen onSignIn={onSignIn} />);
  await page.getByRole("button", { name: "Continue as Owner" }).click();
  expect(onSignIn.mock.calls).toEqual([[USER]]);
});

it("does not lead back to the account of the one who had a phone for staff before", async () => {
  vi.spyOn(platform.signIn, "currentUser").mockReturnValue(ACCOUNT);
  const isForStaff = vi.spyOn(useBiz.getState(), "isForStaffAlone").mockReturnValue(true);
  draw(<AuthScreen onSignIn={vi.fn()} />);
  // It is asked once that account is known.
  await expect.poll(() => isForStaff.mock.calls).not.toEqual([]);
  await expect.element(page.getByRole("button", { name: "Continue with Google" })).toBeVisible();
  // elements() looks once without waiting, so it must follow the wait for the Google button.
  expect(page.getByRole("button", { name: "Continue as Owner" }).elements()).toEqual([]);
});
