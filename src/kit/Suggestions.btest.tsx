import { useState } from "react";
import { flushSync } from "react-dom";
import { afterEach, expect, it, vi } from "vitest";
import { cdp, page, userEvent } from "vitest/browser";
import { draw } from "@/test/draw";
import "./tokens.css";
import "./kit.css";
import { Form, FormFoot } from "./Form";
import { Modal } from "./Modal";
import { SuggestField } from "./Suggestions";

const SUPPLIERS = [
  "Suraj Mills",
  "Sharma Traders",
  "Titli Oils",
  ...Array.from({ length: 20 }, (_, at) => `Depot ${at + 1}`),
];
const close = vi.fn();
const save = vi.fn();

function PurchaseForm({ suppliers = SUPPLIERS }) {
  const [name, setName] = useState("");
  const found = suppliers.filter((supplier) => supplier.startsWith(name));
  return (
    <Modal open size="full" title="Purchase" onClose={close}>
      <Form onSave={save}>
        <SuggestField
          label="Supplier"
          value={name}
          onChange={setName}
          entries={found}
          keyOf={String}
          startAt={Math.max(0, found.indexOf(`${name} 20`))}
          onChoose={setName}
        >
          {String}
        </SuggestField>
        <FormFoot label="Save" />
      </Form>
    </Modal>
  );
}

function show() {
  draw(<PurchaseForm />);
  return document.querySelector("input")!;
}

afterEach(() => {
  vi.clearAllMocks();
});

it.each([
  ["S{ArrowDown}{Enter}", "Sharma Traders", 0, 0],
  ["{ArrowDown}S{Enter}", "Suraj Mills", 0, 0],
  ["S{Escape}{ArrowDown}{Enter}", "Suraj Mills", 0, 0],
  ["T{Enter}{Enter}", "Titli Oils", 1, 0],
  ["Naya{Enter}", "Naya", 1, 0],
  ["S{Escape}{Escape}", "S", 0, 1],
])("after %s holds %s, has saved %i times and closed %i times", async (keys, text, saves, closes) => {
  const field = show();
  await userEvent.keyboard(keys);
  expect([field.value, save.mock.calls.length, close.mock.calls.length]).toEqual([text, saves, closes]);
});

it("names the marked entry, scrolls to it, and keeps the cursor in the field when one is pressed", async () => {
  const field = show();
  await userEvent.keyboard("{ArrowUp}");
  await expect.element(page.getByRole("option", { selected: true })).toHaveTextContent("Depot 20");
  const marked = document.getElementById(field.getAttribute("aria-activedescendant")!)!;
  expect(marked.textContent).toBe("Depot 20");
  expect(marked.getBoundingClientRect().bottom).toBeLessThanOrEqual(
    marked.closest(".suggestions")!.getBoundingClientRect().bottom,
  );

  await page.getByRole("option", { name: "Depot 19" }).click();
  expect([field.value, field.ariaExpanded, document.activeElement]).toEqual(["Depot 19", "false", field]);
});

it.each([896, 300])("scrolls the list to what a typed text means, and nothing else, %i px high", async (height) => {
  await page.viewport(414, height);
  const field = show();
  const { top } = field.getBoundingClientRect();
  await userEvent.keyboard("Depot");
  const meant = page.getByRole("option", { selected: true });
  await expect.element(meant).toHaveTextContent("Depot 20");
  const [entry, list] = [meant.element(), meant.element().closest(".suggestions")!].map((each) =>
    each.getBoundingClientRect(),
  );
  expect([entry.top >= list.top, entry.bottom <= Math.min(list.bottom, height)]).toEqual([true, true]);
  expect(field.getBoundingClientRect().top).toBe(top);
});

it("stays where a thumb has scrolled it when another device adds an entry", async () => {
  show();
  await userEvent.keyboard("Depot");
  const meant = page.getByRole("option", { selected: true });
  await expect.element(meant).toHaveTextContent("Depot 20");
  const list = meant.element().closest(".suggestions")!;
  list.scrollTop = 0;
  draw(<PurchaseForm suppliers={[...SUPPLIERS, "Depot 21"]} />);
  await expect.element(page.getByRole("option", { name: "Depot 21" })).toBeInTheDocument();
  expect(list.scrollTop).toBe(0);
});

it("leaves Enter to a keyboard that is putting a word together", () => {
  const field = show();
  flushSync(() =>
    field.dispatchEvent(new KeyboardEvent("keydown", { key: "Enter", keyCode: 229, isComposing: true, bubbles: true })),
  );
  expect([field.value, field.ariaExpanded]).toEqual(["", "true"]);
});

it("takes the Enter of a phone's keyboard, which keeps every word open", async () => {
  const field = show();
  await cdp().send("Input.imeSetComposition", { text: "Sh", selectionStart: 2, selectionEnd: 2 });
  await expect.element(page.getByRole("option")).toHaveTextContent("Sharma Traders");
  await userEvent.keyboard("{Enter}");
  expect(field.value).toBe("Sharma Traders");
});

it("takes the entry under the finger, though a letter has just found others", async () => {
  const field = show();
  await expect.element(page.getByRole("option").first()).toHaveTextContent("Suraj Mills");
  const entry = page.getByRole("option").first().element() as HTMLElement;
  field.setRangeText("T");
  flushSync(() => field.dispatchEvent(new Event("input", { bubbles: true })));
  expect([field.value, entry.textContent]).toEqual(["T", "Suraj Mills"]);
  flushSync(() => entry.click());
  expect(field.value).toBe("Suraj Mills");
});
