import { type MouseEvent, useState } from "react";
import { expect, it, onTestFinished, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { draw } from "@/test/draw";
import "./tokens.css";
import "./kit.css";
import { Btn } from "./Btn";
import { Form, FormFoot } from "./Form";
import { pressEnterOnce } from "@/platform/heldEnter";
import { Modal } from "./Modal";
import { RecordRow } from "./RecordRow";
import { TextField } from "./TextField";
import { Unsaved, unsavedIn } from "./Unsaved";

const button = (name: string) => page.getByRole("button", { name, exact: true });

it.each([296, 600, 900, 1100])("shows all seven actions of a row %i px wide, none cut or covered", (width) => {
  const labels = ["Print / PDF", "Share as…", "Email", "Preparing PDF…", "E-way / IRN", "Return", "Delete"];
  draw(
    <div style={{ width }}>
      <RecordRow
        title="INV-0007 · Rangoli General Store and Sons"
        figure={<b>₹12,34,567.50</b>}
        actions={labels.map((label) => (
          <Btn key={label} tone="quiet">
            {label}
          </Btn>
        ))}
      />
    </div>,
  );
  const row = document.querySelector("article")!.getBoundingClientRect();
  const parts = [...document.querySelectorAll("article :is(h2, b, button)")];
  const boxes = parts.map((part) => part.getBoundingClientRect());
  const overlap = (a: DOMRect, b: DOMRect) =>
    a !== b && a.left < b.right - 1 && b.left < a.right - 1 && a.top < b.bottom && b.top < a.bottom;
  const hidden = parts.filter((part, at) => {
    const box = boxes[at];
    return (
      box.width === 0 ||
      box.left < row.left ||
      box.right > row.right ||
      part.scrollWidth > part.clientWidth ||
      boxes.some((other) => overlap(box, other))
    );
  });
  expect(hidden.map((part) => part.textContent)).toEqual([]);
});

it("takes a held Enter for one press, also where the focus moves on to another button", async () => {
  pressEnterOnce();
  const press = vi.fn();
  const goOn = ({ currentTarget }: MouseEvent) => {
    press();
    (currentTarget.nextElementSibling as HTMLElement | null)?.focus();
  };
  draw(
    ["Collect", "Print", "Send"].map((name) => (
      <Btn key={name} onClick={goOn}>
        {name}
      </Btn>
    )),
  );
  (button("Collect").element() as HTMLElement).focus();
  await userEvent.keyboard("{Enter>5/}");
  expect(press).toHaveBeenCalledOnce();
});

function OrderForm({ onSave = () => {} }: { onSave?: () => void }) {
  const [open, setOpen] = useState(true);
  return open && <OpenOrder onSave={onSave} onClose={() => setOpen(false)} />;
}

function OpenOrder({ onSave, onClose }: { onSave: () => void; onClose: () => void }) {
  const [party, setParty] = useState("");
  return (
    <Modal open size="full" title="New order" onClose={onClose}>
      <Unsaved draft={{ party }} question="Discard this order?" />
      <Form onSave={onSave}>
        <TextField label="Party" value={party} onChange={setParty} />
        <FormFoot label="Book order" reason={party ? "" : "Choose a party."} />
      </Form>
    </Modal>
  );
}

const browserAsks = () => !window.dispatchEvent(new Event("beforeunload", { cancelable: true }));

it("asks before a typed form is closed or its page is left, and no longer once it is gone", async () => {
  draw(<OrderForm />);
  expect(browserAsks()).toBe(false);
  await userEvent.keyboard("Titli{Escape}");
  await button("Keep typing").click();
  await expect.element(page.getByLabelText("Party")).toHaveValue("Titli");
  expect(browserAsks()).toBe(true);

  await userEvent.keyboard("{Escape}");
  await button("Discard").click();
  await expect.poll(browserAsks).toBe(false);
  expect(document.querySelector("dialog")).toBeNull();
});

function NoteForm({ keepsTyped }: { keepsTyped: boolean }) {
  const [isOpen, setOpen] = useState(true);
  const [note, setNote] = useState("");
  const [isSaving, setSaving] = useState(false);
  return (
    isOpen && (
      <Modal open keepsTyped={keepsTyped} title="New note" onClose={() => setOpen(false)}>
        <Unsaved draft={{ note }} busy={isSaving} question="Discard this note?" />
        <TextField label="Note" value={note} onChange={setNote} onKeyDown={({ key }) => setSaving(key === "F2")} />
      </Modal>
    )
  );
}

it.each([
  { keys: "Call{Escape}", asks: true },
  { keys: "{Escape}", asks: false },
  { keys: "C{Backspace}{Escape}", asks: false },
  { keys: "Call{Escape}", keepsTyped: true, asks: false },
  // Saving leaves the text where it was: only what is typed from then on can be lost.
  { keys: "Call{F2}{Shift}{Escape}", asks: false },
  { keys: "Call{F2}{Shift}!{Escape}", asks: true },
])("closes a dialog on $keys, after a question: $asks", async ({ keys, keepsTyped = false, asks }) => {
  draw(<NoteForm keepsTyped={keepsTyped} />);
  await userEvent.keyboard(keys);
  expect(document.querySelectorAll("dialog")).toHaveLength(asks ? 2 : 0);
  if (!asks) return;
  await button("Discard").click();
  expect(document.querySelector("dialog")).toBeNull();
});

it.each([
  { opened: "2026-07-16", day: "2026-07-16", date: "2026-07-17", asks: false },
  { opened: "2026-07-17", day: "2026-07-17", date: "2026-07-16", asks: true },
  { opened: "2026-07-17", day: "2026-07-10", date: "2026-07-17", asks: true },
])("asks about the date $date in place of $day: $asks", ({ opened, day, date, asks }) => {
  vi.useFakeTimers({ toFake: ["Date"], now: new Date(`${opened}T12:00`) });
  onTestFinished(() => void vi.useRealTimers());
  const form = (typed: string) => <Unsaved draft={{ date: typed }} question="Discard this bill?" />;
  draw(form(day));
  vi.setSystemTime(new Date("2026-07-17T12:00"));
  draw(form(date));
  expect(unsavedIn(document)).toBe(asks ? "Discard this bill?" : undefined);
});

it("fills the screen with a full sheet, its foot at the bottom, and closes it unasked while nothing is typed", async () => {
  draw(<OrderForm />);
  const { width, height } = document.querySelector(".dialog")!.getBoundingClientRect();
  expect([width, height]).toEqual([innerWidth, innerHeight]);
  expect(document.querySelector("footer")!.getBoundingClientRect().bottom).toBe(innerHeight);
  await userEvent.keyboard("{Escape}");
  expect(document.querySelector("dialog")).toBeNull();
});

it.each([
  { keys: "{Enter}", saves: 0 },
  { keys: "Titli{Enter}", saves: 1 },
])("saves $saves times on $keys", async ({ keys, saves }) => {
  const onSave = vi.fn();
  draw(<OrderForm onSave={onSave} />);
  await userEvent.keyboard(keys);
  expect(onSave).toHaveBeenCalledTimes(saves);
});

it("deletes one row on a double click, and counts both clicks on a button that stays", async () => {
  function Rows() {
    const [rows, setRows] = useState(["Rent", "Tea", "Diesel"]);
    const [count, setCount] = useState(0);
    return (
      <>
        <Btn tone="quiet" onClick={() => setCount(count + 1)}>{`Pressed ${count}`}</Btn>
        {rows.map((row) => (
          <RecordRow
            key={row}
            title={row}
            end={<Btn tone="icon" aria-label="Delete" onClick={() => setRows(rows.filter((other) => other !== row))} />}
          />
        ))}
      </>
    );
  }
  draw(<Rows />);
  await button("Delete").first().dblClick({ delay: 60 });
  await button("Pressed 0").dblClick({ delay: 60 });
  await expect.element(button("Pressed 2")).toBeVisible();
  expect([...document.querySelectorAll("h2")].map((title) => title.textContent)).toEqual(["Tea", "Diesel"]);
});
