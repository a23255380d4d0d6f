import { useState } from "react";
import { beforeEach, expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Typed } from "@/base/figures";
import type { TypedMonth } from "@/base/months";
import { firstPhone } from "@/base/phones";
import { draw } from "@/test/draw";
import { DateField } from "./DateField";
import { Form } from "./Form";
import { MonthField, MonthStepper } from "./MonthField";
import { NumberField } from "./NumberInput";
import { PhoneField } from "./PhoneInput";
import { Check } from "./Switch";
import { TextField } from "./TextField";

const saved = vi.fn<(draft: object) => void>();

/** A form that checks nothing itself. */
function Careless() {
  const [qty, setQty] = useState<Typed>(-4);
  const [date, setDate] = useState("2026-10-10");
  const [due, setDue] = useState("");
  const [phone, setPhone] = useState("");
  const [isOpen, setOpen] = useState(true);
  return (
    <Form onSave={() => saved({ qty, date, phone })}>
      {isOpen && <NumberField label="Qty" value={qty} onChange={setQty} />}
      <DateField label="Date" value={date} onChange={setDate} />
      <DateField label="Due" optional value={due} onChange={setDue} />
      <PhoneField label="Phone" value={phone} onChange={setPhone} />
      <Check on={isOpen} onChange={setOpen}>
        Open
      </Check>
      <button>Save</button>
    </Form>
  );
}

beforeEach(() => {
  saved.mockClear();
  draw(<Careless />);
});

async function type(label: string, keys: string) {
  await page.getByLabelText(label).clear();
  await userEvent.type(page.getByLabelText(label), keys);
}

it.each([
  ["", undefined],
  ["0", 0],
  ["0.05", 0.05],
  ["1,200.", 1200],
  ["१२", 12],
])("keeps “%s” as it is typed and saves %s", async (keys, qty) => {
  await type("Qty", `${keys}{Enter}`);
  await expect.element(page.getByLabelText("Qty")).toHaveValue(keys);
  expect(saved).toHaveBeenCalledWith(expect.objectContaining({ qty }));
});

it("holds back a form with a text that is no number, which is still there after it was folded away", async () => {
  await type("Qty", "12+1{Enter}");
  await page.getByText("Open").click();
  await page.getByText("Open").click();
  await expect.element(page.getByLabelText("Qty")).toHaveValue("12+1");
  await expect.element(page.getByLabelText("Qty")).toHaveAccessibleDescription("“12+1” is not a number.");
  expect(saved).not.toHaveBeenCalled();
});

it("holds back a form dated in the year 26", async () => {
  await page.getByLabelText("Date").fill("0026-10-10");
  await page.getByLabelText("Phone").click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Type the year with four digits, 2000 or later.");
  await userEvent.keyboard("{Enter}");
  expect(saved).not.toHaveBeenCalled();
});

it("says a day that is typed by keys in words, in a line that keeps its place from the first digit on", async () => {
  const due = page.getByLabelText("Due");
  await due.fill("2026-04-05");
  await expect.element(due).not.toHaveAccessibleDescription();
  await due.fill("");
  await userEvent.type(due, "0");
  const { offsetHeight } = due.element().parentElement!;
  await userEvent.keyboard("5052026");
  await expect.element(due).toHaveAccessibleDescription("5 May 2026");
  expect(due.element().parentElement).toHaveProperty("offsetHeight", offsetHeight);
});

it("holds back a form whose optional date is typed by half, until that is cleared", async () => {
  await userEvent.type(page.getByLabelText("Due"), "10");
  await page.getByLabelText("Phone").click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Complete the date, or clear it.");
  await userEvent.keyboard("{Enter}");
  expect(saved).not.toHaveBeenCalled();
  await userEvent.type(page.getByLabelText("Due"), "{Backspace}{Enter}");
  expect(saved).toHaveBeenCalledOnce();
});

it.each([
  ["+91 98765 43210", "9876543210"],
  ["91 98765 43210", "9876543210"],
  ["098765-43210", "9876543210"],
  ["0091 98765 43210", "9876543210"],
  ["९८७६५ ४३२१०", "9876543210"],
  ["98765 43210 7", "9876543210"],
  ["91987 65432", "9198765432"],
  ["+91 91987 65432", "9198765432"],
])("takes the phone %s as %s, key by key and pasted", async (keys, phone) => {
  await type("Phone", `${keys}{Enter}`);
  await expect.element(page.getByLabelText("Phone")).toHaveValue(phone);
  await page.getByLabelText("Phone").clear();
  await page.getByLabelText("Phone").fill(keys);
  await userEvent.keyboard("{Enter}");
  const draft = { qty: -4, date: "2026-10-10", phone };
  expect(saved.mock.calls).toEqual([[draft], [draft]]);
});

it.each([
  ["98765 43210 / 91234 56789", "98765 43210"],
  ["+44 20 7946 0958", "+44 20 7946 0958"],
])("reads the first phone of “%s” where any kind will do, key by key", async (keys, phone) => {
  function Contact() {
    const [mobile, setMobile] = useState("");
    return (
      <Form onSave={() => saved({ mobile })}>
        <PhoneField label="Mobile" reads={firstPhone} value={mobile} onChange={setMobile} />
      </Form>
    );
  }
  draw(<Contact />);
  await userEvent.type(page.getByLabelText("Mobile"), `${keys}{Enter}`);
  await userEvent.tab();
  await expect.element(page.getByLabelText("Mobile")).toHaveValue(phone);
  expect(saved).toHaveBeenCalledExactlyOnceWith({ mobile: phone });
});

it.each([
  ["a PIN, which the browser must not offer to remember", undefined, "text"],
  ["the password of an account", "current-password", "password"],
])("shows dots for %s", async (_, autoComplete, type) => {
  draw(<TextField label="Secret" secret="hidden" autoComplete={autoComplete} value="482019" onChange={() => {}} />);
  const field = page.getByLabelText("Secret").element();
  expect(field).toHaveAttribute("type", type);
  expect(field).toHaveAttribute("autocomplete", autoComplete ?? "off");
  expect(getComputedStyle(field).getPropertyValue("-webkit-text-security")).toBe("disc");
});

it("goes on behind what was typed after a press that slipped out of the field", async () => {
  const phone = page.getByLabelText("Phone");
  await userEvent.dragAndDrop(phone, page.getByRole("button", { name: "Save" }));
  await userEvent.keyboard("98111");
  await page.getByText("Phone").click();
  await userEvent.keyboard("22222");
  await expect.element(phone).toHaveValue("9811122222");
});

it("reads a month as people write it once the field is left, and keeps one that it cannot read", async () => {
  function Pack() {
    const [exp, setExp] = useState<TypedMonth>();
    return (
      <Form onSave={() => saved({ exp })}>
        <MonthField label="Expiry" value={exp} onChange={setExp} />
      </Form>
    );
  }
  draw(<Pack />);
  const field = page.getByLabelText("Expiry");
  await userEvent.type(field, "13/28");
  await userEvent.tab();
  await expect.element(page.getByRole("alert")).toHaveTextContent("“13/28” is not a month. Type it like 03/2028.");
  await userEvent.type(field, "{Enter}");
  expect(saved).not.toHaveBeenCalled();
  await field.fill("03/28");
  await userEvent.type(field, "{Enter}");
  expect(saved).toHaveBeenCalledExactlyOnceWith({ exp: "2028-03" });
  await userEvent.tab();
  await expect.element(field).toHaveValue("Mar 2028");
});

it("steps on from the month that a page shows, whatever is half typed there", async () => {
  function Expenses() {
    const [month, setMonth] = useState("2026-11");
    return (
      <>
        <MonthStepper label="Month" max="2026-12" value={month} onChange={setMonth} />
        <output>{month}</output>
      </>
    );
  }
  draw(<Expenses />);
  const field = page.getByRole("textbox", { name: "Month" });
  await field.fill("1/2027");
  await page.getByRole("button", { name: "Next" }).click();
  await expect.element(field).toHaveValue("Dec 2026");
  await expect.element(page.getByRole("button", { name: "Next" })).toBeDisabled();
  await page.getByRole("button", { name: "Previous" }).click();
  await expect.element(field).toHaveValue("Nov 2026");
  await page.getByRole("button", { name: "Next" }).click();
  await field.fill("");
  await userEvent.tab();
  await expect.element(field).toHaveValue("Dec 2026");
  await expect.element(page.getByRole("status")).toHaveTextContent("2026-12");
});
