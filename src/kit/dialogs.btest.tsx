import { Activity, type FormEvent, useState } from "react";
import { flushSync } from "react-dom";
import { afterEach, expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { draw, erase } from "@/test/draw";
import { typeEvery } from "@/test/typeEvery";
import "./tokens.css";
import "./kit.css";
import { ConfirmDialog } from "./ConfirmDialog";
import { Field, inputCls } from "./Field";
import { Form, FormFoot } from "./Form";
import { HelpTip } from "./HelpTip";
import { Modal } from "./Modal";
import { TextField } from "./TextField";
import { toast, Toaster } from "./Toaster";

afterEach(() => {
  erase();
  document.body.replaceChildren();
  document.body.removeAttribute("style");
  vi.restoreAllMocks();
});

const focused = () => document.activeElement;
const button = (name: string) => page.getByRole("button", { name, exact: true });

/** A form that asks before it loses what was typed. */
function BillForm() {
  const [open, setOpen] = useState(false);
  const [asking, setAsking] = useState(false);
  return (
    <>
      <button onClick={() => setOpen(true)}>New bill</button>
      <Modal open={open} onClose={() => setAsking(true)} title="New bill">
        <input aria-label="Party" />
        <button onClick={() => setAsking(true)}>Leave</button>
      </Modal>
      <ConfirmDialog
        open={asking}
        onClose={() => setAsking(false)}
        onConfirm={() => {
          setOpen(false);
          setAsking(false);
        }}
        title="Discard changes?"
      />
      <Toaster />
    </>
  );
}

it("asks about a half-typed bill at every Escape and never loses it by one", async () => {
  draw(<BillForm />);
  await button("New bill").click();
  await userEvent.keyboard("Sri Traders");

  for (const asks of [true, false, true, false, true]) {
    await userEvent.keyboard("{Escape}");
    expect(document.querySelectorAll("dialog[open][aria-modal=true]")).toHaveLength(asks ? 2 : 1);
  }
  await expect.element(page.getByLabelText("Party")).toHaveValue("Sri Traders");
});

it("takes no answer from somebody who types on without looking", async () => {
  const { type } = typeEvery(100);
  draw(<BillForm />);
  await button("New bill").click();
  await button("Leave").click();
  for (const [keys, open] of [
    ["Sita Rao{Enter}{Tab} ", 2],
    ["{Enter}", 0],
  ] as const) {
    await type(keys);
    expect(document.querySelectorAll("dialog[open]")).toHaveLength(open);
  }
});

it("takes no answer from the blank after an initial that opened the question", async () => {
  const { type } = typeEvery(100);
  function Desk() {
    const [asking, setAsking] = useState(false);
    return (
      <>
        <input aria-label="Name" onChange={() => setAsking(true)} />
        <ConfirmDialog
          open={asking}
          onClose={() => setAsking(false)}
          onConfirm={() => {}}
          title="Discard this token?"
        />
      </>
    );
  }
  draw(<Desk />);
  await page.getByLabelText("Name").click();
  await type("S ");
  expect(document.querySelectorAll("dialog[open]")).toHaveLength(1);
});

it("shows a question above its form again once the lock screen has gone", async () => {
  const onDiscard = vi.fn();
  const show = (mode: "visible" | "hidden", asks: boolean) =>
    draw(
      <Activity mode={mode}>
        <Modal open title="Khata" onClose={() => {}}>
          <input aria-label="Amount" />
          <ConfirmDialog open={asks} title="Discard?" onClose={() => {}} onConfirm={onDiscard} />
        </Modal>
      </Activity>,
    );
  show("visible", false);
  for (const mode of ["visible", "hidden", "visible"] as const) show(mode, true);
  expect(document.activeElement).toBe(page.getByRole("button", { name: "Cancel" }).element());
  await page.getByRole("button", { name: "Confirm" }).click();
  expect(onDiscard).toHaveBeenCalledOnce();
});

it("gives the focus back to the opener, though the lock screen came between", async () => {
  const show = (mode: "visible" | "hidden") =>
    draw(
      <Activity mode={mode}>
        <BillForm />
      </Activity>,
    );
  show("visible");
  await button("New bill").click();
  show("hidden");
  show("visible");
  await button("Leave").click();
  await button("Confirm").click();
  expect(focused()).toBe(button("New bill").element());
});

it("gives the focus back to the opener, also when both dialogs close at once", async () => {
  draw(<BillForm />);
  await button("New bill").click();
  await button("Leave").click();
  await userEvent.keyboard("{Escape}");
  expect(focused()).toBe(button("Leave").element());

  await button("Leave").click();
  await button("Confirm").click();
  expect(document.querySelector("dialog")).toBeNull();
  expect(focused()).toBe(button("New bill").element());
});

it("does not take the double click that opened it for a press on the ground", async () => {
  draw(<BillForm />);
  await button("New bill").dblClick({ delay: 60 });
  expect(document.querySelectorAll("dialog[open][aria-modal=true]")).toHaveLength(1);
});

it("does not take the double tap that opened it for an answer", async () => {
  const answer = vi.fn();
  function Page() {
    const [open, setOpen] = useState(false);
    return (
      <>
        <button type="button" style={{ position: "fixed", inset: 0 }} onClick={() => setOpen(true)}>
          Delete asset
        </button>
        <Modal open={open} onClose={() => setOpen(false)} title="Delete Van?">
          <button type="button" style={{ position: "fixed", inset: 0 }} onClick={answer}>
            Delete
          </button>
        </Modal>
      </>
    );
  }
  draw(<Page />);
  await button("Delete asset").dblClick({ delay: 60 });
  expect(answer).not.toHaveBeenCalled();
  await button("Delete").click();
  expect(answer).toHaveBeenCalledOnce();
});

it("keeps the double tap that closed it from what lay below", async () => {
  const below = vi.fn();
  function Page() {
    const [open, setOpen] = useState(true);
    return (
      <>
        <button type="button" style={{ position: "fixed", inset: 0 }} onClick={below}>
          Orders
        </button>
        <Modal open={open} onClose={() => setOpen(false)} title="Fee">
          Saved
        </Modal>
      </>
    );
  }
  draw(<Page />);
  await button("Close").dblClick({ delay: 60 });
  expect(below).not.toHaveBeenCalled();
  await button("Orders").click();
  expect(below).toHaveBeenCalledOnce();

  // On a slow phone the dialog takes so long to close that the browser counts two single taps.
  const tap = (x: number, y: number) => {
    const touch = { clientX: x, clientY: y, detail: 1, pointerType: "touch", bubbles: true };
    const target = document.elementFromPoint(x, y)!;
    flushSync(() => {
      for (const type of ["pointerdown", "click"]) target.dispatchEvent(new PointerEvent(type, touch));
    });
  };
  for (const [apart, presses] of [
    [5, 1],
    [100, 2],
  ]) {
    erase();
    draw(<Page />);
    const { left, bottom } = button("Close").element().getBoundingClientRect();
    tap(left + 10, bottom - 10);
    tap(left + 10 - apart, bottom - 10);
    expect(below).toHaveBeenCalledTimes(presses);
  }
});

it("does not open again by a second Enter on the form that the first one saved", async () => {
  const opened = vi.fn();
  function Page() {
    const [open, setOpen] = useState(false);
    const start = () => {
      opened();
      setOpen(true);
    };
    return (
      <>
        <button onClick={start}>Expense</button>
        <Modal open={open} onClose={() => setOpen(false)} title="New expense">
          <Form onSave={() => setOpen(false)}>
            <input aria-label="Amount" />
          </Form>
        </Modal>
      </>
    );
  }
  draw(<Page />);
  await button("Expense").click();
  await userEvent.keyboard("50{Enter}{Enter}");
  expect(opened).toHaveBeenCalledOnce();
  await userEvent.keyboard("{Enter}{Escape}{Enter}");
  expect(opened).toHaveBeenCalledTimes(3);
});

it("keeps Tab inside the topmost dialog", async () => {
  draw(<BillForm />);
  await button("New bill").click();
  expect(focused()).toBe(page.getByLabelText("Party").element());

  await userEvent.tab();
  await userEvent.tab();
  expect(focused()).toBe(button("Close").element());
  await userEvent.tab({ shift: true });
  expect(focused()).toBe(button("Leave").element());
});

it("leaves an Escape alone that a field has used", async () => {
  const onClose = vi.fn();
  draw(
    <Modal open onClose={onClose} title="Items">
      <input aria-label="Search" onKeyDown={(event) => event.key === "Escape" && event.preventDefault()} />
    </Modal>,
  );
  await userEvent.keyboard("{Escape}");
  expect(onClose).not.toHaveBeenCalled();
});

it("does not send the form from which a dialog with a form of its own was opened", async () => {
  const saveBill = vi.fn();
  const saveParty = vi.fn((event: FormEvent) => event.preventDefault());
  draw(
    <form onSubmit={saveBill}>
      <Modal open onClose={() => {}} title="New party">
        <form onSubmit={saveParty}>
          <button>Save party</button>
        </form>
      </Modal>
    </form>,
  );
  await button("Save party").click();
  expect(saveParty).toHaveBeenCalledOnce();
  expect(saveBill).not.toHaveBeenCalled();
});

it("opens no keyboard on a touch screen: the panel has the focus, not the field", () => {
  vi.spyOn(window, "matchMedia").mockImplementation(
    (query) => ({ matches: query === "(pointer: coarse)" }) as MediaQueryList,
  );
  draw(
    <Modal open onClose={() => {}} title="New bill">
      <input aria-label="Party" />
    </Modal>,
  );
  expect(focused()?.className).toContain("dialog");
});

it("locks the page behind a question and puts its own setting back", () => {
  document.body.style.overflow = "clip";
  const ask = (open: boolean) => <ConfirmDialog open={open} onClose={() => {}} onConfirm={() => {}} title="Log out?" />;
  draw(ask(true));
  expect(document.body.style.overflow).toBe("hidden");
  draw(ask(false));
  expect(document.body.style.overflow).toBe("clip");
});

it("shows messages above an open dialog, the last three, each for 3.2 s", () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  try {
    draw(
      <>
        <Toaster />
        <Modal open onClose={() => {}} title="New bill">
          <input aria-label="Party" />
        </Modal>
      </>,
    );
    const shown = () => [...document.querySelectorAll("dialog .toast")].map((message) => message.textContent);
    flushSync(() => ["one", "two", "three"].forEach((text) => toast(text)));
    flushSync(() => vi.advanceTimersByTime(1000));
    flushSync(() => toast("four", "err"));
    expect(shown()).toEqual(["two", "three", "four"]);

    flushSync(() => vi.advanceTimersByTime(2200));
    expect(shown()).toEqual(["four"]);
    flushSync(() => vi.advanceTimersByTime(1000));
    expect(shown()).toEqual([]);
  } finally {
    vi.useRealTimers();
  }
});

it("explains a caption inside a dialog without pressing its field", async () => {
  draw(
    <Modal open onClose={() => {}} title="New bill">
      <input aria-label="Party" />
      <Field
        label={
          <>
            GSTIN <HelpTip text="15 characters" />
          </>
        }
      >
        <input className={inputCls} />
      </Field>
    </Modal>,
  );
  await page.getByRole("button", { name: "What is this?" }).click();
  const tip = page.getByRole("tooltip").element();
  const { left, top } = tip.getBoundingClientRect();
  expect(left).toBeGreaterThanOrEqual(12);
  expect(tip.closest("dialog")).not.toBeNull();
  expect(document.elementFromPoint(left + 20, top + 10)).toBe(tip);
  expect(focused()?.tagName).not.toBe("INPUT");

  await page.getByText("GSTIN").click({ position: { x: 2, y: 2 } });
  expect(focused()).toBe(page.getByLabelText("GSTIN").element());
});

it.each([360, 160])("shows the field in use of a long form where a phone's keys leave %i px", async (height) => {
  await page.viewport(360, height);
  const names = ["Name", "Phone", "Email", "Salary", "Note"];
  draw(
    <Modal open onClose={() => {}} title="New member">
      <Form onSave={() => {}}>
        {names.map((name) => (
          <TextField key={name} label={name} value="" onChange={() => {}} />
        ))}
        <FormFoot label="Save" />
      </Form>
    </Modal>,
  );
  for (const name of names) {
    const field = page.getByLabelText(name).element() as HTMLElement;
    field.focus();
    const { left, top, bottom } = field.getBoundingClientRect();
    for (const y of [top + 2, bottom - 2]) expect(document.elementFromPoint(left + 20, y), name).toBe(field);
  }
});
