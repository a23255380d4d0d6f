import { Activity, useState } from "react";
import { beforeEach, expect, it } from "vitest";
import { page } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { Btn } from "./Btn";
import { Toaster } from "./Toaster";
import { useBooking, useHeld } from "./useBooking";

let steps: string[];
let answer: (isStored: boolean) => void;

beforeEach(() => {
  steps = [];
  useBiz.setState({ whenStored: () => new Promise((resolve) => (answer = resolve)) });
});

/** A form that nobody takes away when it closes, as when the next page is still loading. */
function Form({ ends, refusals = 0 }: { ends: "close" | "reset"; refusals?: number }) {
  const { book, busy } = useBooking();
  const [next, setNext] = useState(1);
  const write = () => {
    const isRefused = steps.length < refusals;
    steps.push(isRefused ? "refused" : `write ${next}`);
    if (isRefused) return undefined;
    setNext(next + 1);
    return { no: next };
  };
  const save = () => book({ write, [ends]: () => steps.push(ends), stored: ({ no }) => steps.push(`print ${no}`) });
  return (
    <Btn busy={busy} onClick={save}>
      Save {useHeld(next, busy)}
    </Btn>
  );
}

const show = (form: React.ReactNode) =>
  draw(
    <>
      {form}
      <Toaster />
    </>,
  );
const button = page.getByRole("button");
const press = () => (button.element() as HTMLElement).click();

async function diskAnswers(isStored: boolean) {
  answer(isStored);
  await new Promise((resolve) => setTimeout(resolve));
}

it("books once, and closes and prints only when the record is on the disk", async () => {
  show(<Form ends="close" />);
  press();
  press();
  await expect.element(button).toHaveAttribute("aria-busy", "true");
  expect(button.element().textContent).toBe("Save 1");
  expect(steps).toEqual(["write 1"]);
  await diskAnswers(true);
  press();
  expect(steps).toEqual(["write 1", "close", "print 1"]);
});

it("books again after a refusal, and after the form was emptied", async () => {
  show(<Form ends="reset" refusals={1} />);
  press();
  press();
  await diskAnswers(true);
  await expect.element(button).not.toHaveAttribute("aria-busy");
  press();
  await diskAnswers(true);
  expect(steps).toEqual(["refused", "write 1", "reset", "print 1", "write 2", "reset", "print 2"]);
});

it.each(["close", "reset"] as const)("ends by %s with an error when the disk does not take it", async (ends) => {
  show(<Form ends={ends} />);
  press();
  await diskAnswers(false);
  expect(steps).toEqual(["write 1", ends]);
  await expect.element(page.getByRole("status")).toHaveTextContent("Not stored on this device yet.");
});

it("does not close the next form when its own was closed during the wait", async () => {
  show(<Form key="first" ends="close" />);
  press();
  show(<Form key="next" ends="close" />);
  await diskAnswers(true);
  expect(steps).toEqual(["write 1", "print 1"]);
});

it.each(["close", "reset"] as const)("ends by %s after the unlock when it was locked during the wait", async (ends) => {
  const shop = (mode: "visible" | "hidden") => (
    <Activity mode={mode}>
      <Form ends={ends} />
    </Activity>
  );
  show(shop("visible"));
  press();
  show(shop("hidden"));
  await diskAnswers(true);
  expect(steps).toEqual(["write 1", "print 1"]);
  show(shop("visible"));
  expect(steps).toEqual(["write 1", "print 1", ends]);
  if (ends === "reset") await expect.element(button).not.toHaveAttribute("aria-busy");
});
