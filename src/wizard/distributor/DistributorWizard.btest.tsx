import { Suspense } from "react";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { loadLanguage } from "@/language/tables";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { DistributorWizard } from "./DistributorWizard";

const pressEnter = (isComposing: boolean) =>
  document.activeElement!.dispatchEvent(
    new KeyboardEvent("keydown", { key: "Enter", bubbles: true, cancelable: true, isComposing, keyCode: 229 }),
  );

it("is walked through with Enter alone, which waits while a word is being composed", async () => {
  draw(<DistributorWizard onDone={() => {}} />);
  const first = page.getByLabelText("First name");
  const last = page.getByLabelText("Last name");

  await userEvent.fill(first, "आ");
  pressEnter(true);
  await expect.element(first).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(last).toHaveFocus();

  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("alert")).toHaveTextContent("Please enter at least 2 letters.");
  await expect.element(first).toHaveFocus();
  await userEvent.fill(first, "आशा");
  expect(page.getByRole("alert").elements()).toEqual([]);

  await userEvent.keyboard("{Enter}{Enter}");
  await expect.element(page.getByRole("heading")).toHaveTextContent("What kind of business do you run?");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByLabelText("Business name")).toHaveFocus();
});

it("keeps the cursor on the language just chosen, whose texts hide the step while they load", async () => {
  draw(
    <Suspense fallback="Loading…">
      <DistributorWizard onDone={() => {}} />
    </Suspense>,
  );
  await userEvent.fill(page.getByLabelText("First name"), "Asha");
  const marathi = page.getByRole("button", { name: "मराठी" });
  (marathi.element() as HTMLElement).focus();
  void loadLanguage("mr");
  useBiz.getState().setLang("mr");
  await expect.element(page.getByRole("textbox", { name: "First name" })).not.toBeInTheDocument();
  await expect.element(marathi).toHaveFocus();
});
