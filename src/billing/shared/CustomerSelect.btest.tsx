import { useState } from "react";
import { flushSync } from "react-dom";
import { afterEach, expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { aParty } from "@/test/builders";
import { draw } from "@/test/draw";
import "@/kit/kit.css";
import { CustomerSelect, type CustomerSelectProps } from "./CustomerSelect";

const parties = [aParty({ name: "Sri Traders" }), aParty({ name: "Ram Stores", phone: "" })];
const choose = vi.fn();
const create = vi.fn();

function Buyer(props: Partial<CustomerSelectProps>) {
  const [name, setName] = useState("");
  return (
    <CustomerSelect
      name={name}
      onChangeName={setName}
      contacts={parties}
      onSelectCustomer={choose}
      onCreateCustomer={create}
      {...props}
    />
  );
}

afterEach(() => {
  vi.clearAllMocks();
});

it("is used with the arrow keys, round and round", async () => {
  draw(<Buyer />);
  await page.getByRole("combobox").click();
  await userEvent.keyboard("{ArrowUp}");
  await expect.element(page.getByRole("option", { selected: true })).toHaveTextContent("Ram Stores");
  await userEvent.keyboard("{ArrowDown}{Enter}");
  expect(choose).toHaveBeenCalledWith(parties[0]);
  expect(page.getByRole("option").elements()).toHaveLength(0);
});

it("picks nobody by Enter on a whole name, which others may have, and never one marked in another list", async () => {
  const shops = Array.from({ length: 40 }, (_, at) => aParty({ name: `${at % 2 ? "New" : "Old"} Shop ${at}` }));
  const ram = aParty({ name: "Ram Stores" });
  const keep = vi.fn();
  draw(<Buyer contacts={[aParty({ name: "Sri Ram Stores" }), ram, ...shops]} onKeepName={keep} />);
  await page.getByRole("combobox").fill("ram stores");
  await userEvent.keyboard("{Enter}");
  expect([choose.mock.calls, keep.mock.calls]).toEqual([[], [[]]]);
  await page.getByRole("combobox").fill("shop");
  await userEvent.keyboard("{ArrowDown}{ArrowDown}");
  await page.getByRole("combobox").fill("new shop");
  await userEvent.keyboard("{Enter}");
  expect(choose).toHaveBeenLastCalledWith(shops[1]);
});

it.each<[typed: string, name?: string]>([
  ["shop 1"],
  ["12", "Shop 12"],
  ["nita"],
  ["tilak"],
  ["ram", "Ramesh Kirana"],
  ["sri ram", "M/s Sri Ram Traders"],
  ["bose", "S.K. Bose"],
  ["गणेश", "श्री गणेश भंडार"],
  ["98300", "M/s Sri Ram Traders"],
  ["+91 94333 77", "S.K. Bose"],
  ["5512", "Ramesh Kirana"],
  ["551"],
  ["ram 98765", "M/s Sri Ram Traders"],
  ["anil 98765", "Anil 98765 43210/91234 56789"],
])(
  "means with %j and Enter whoever is called so, and not who lives there or has such a number",
  async (typed, name) => {
    const shop = (its: string, phone: string, address = "") => aParty({ name: its, phone, address });
    const register = [
      shop("Sunita Stores", "+91 90070 12345", "Tilak Road 12"),
      shop("M/s Sri Ram Traders", "9830098765"),
      shop("Shop 1/2", "9830111133"),
      shop("Shop 1 1/2", "9830111144"),
      shop("Shop 12", "9830111122"),
      shop("Ramesh Kirana", "9007255512"),
      shop("S.K. Bose", "9433377701"),
      shop("श्री गणेश भंडार", "9433398300"),
      shop("Anil 98765 43210/91234 56789", ""),
    ];
    draw(<Buyer contacts={register} />);
    await page.getByRole("combobox").fill(typed);
    await userEvent.keyboard("{Enter}");
    const isNew = document.activeElement?.ariaLabel === "Phone (+91...)";
    expect([choose.mock.lastCall?.[0].name, isNew]).toEqual([name, !name]);
  },
);

it("picks nobody by Enter before a letter is typed, and offers the parties again when it is pressed", async () => {
  draw(<Buyer />);
  const field = page.getByRole("combobox");
  await field.click();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("option")).not.toBeInTheDocument();
  expect([choose.mock.calls, document.activeElement]).toEqual([[], field.element()]);
  await field.click();
  await expect.element(page.getByRole("option").first()).toBeVisible();
  await userEvent.keyboard("{Enter}{ArrowDown}{Enter}");
  expect(choose).toHaveBeenCalledWith(parties[0]);
});

it("leaves the cursor in the next name after the short form was open for a wrong one", async () => {
  draw(<Buyer />);
  const field = page.getByRole("combobox");
  await field.fill("Nobody");
  await userEvent.keyboard("{Enter}");
  await field.click();
  await userEvent.keyboard("{Control>}a{/Control}Naya");
  await expect.element(field).toHaveValue("Naya");
});

it("adds a new party with its details, and asks nothing more when they are known", async () => {
  draw(<Buyer gstin="27aabpr0000b1zn" />);
  await page.getByRole("combobox").fill("Naya Bazaar");
  await userEvent.keyboard("{Enter}+91 98000 00148{Enter}");
  expect(create).toHaveBeenLastCalledWith("Naya Bazaar", { phone: "9800000148", gstin: "27AABPR0000B1ZN" });

  draw(<Buyer phone="98" address="Pune" />);
  await page.getByRole("combobox").fill("Naya Bazaar 2");
  await userEvent.keyboard("{Enter}");
  expect(create).toHaveBeenLastCalledWith("Naya Bazaar 2", { phone: "98", address: "Pune" });
});

it("adds a new party also with the number of another one, and none that is there with this number", async () => {
  const { phone } = parties[0];
  draw(<Buyer phone={phone} address="Pune" />);
  await page.getByRole("combobox").fill("Naya Bazaar");
  await userEvent.keyboard("{Enter}");
  expect(create).toHaveBeenLastCalledWith("Naya Bazaar", { phone, address: "Pune" });
  await page.getByRole("combobox").fill("sri traders");
  await userEvent.keyboard("{ArrowUp}{Enter}");
  expect(create).toHaveBeenCalledOnce();
  expect(choose).toHaveBeenCalledWith(parties[0]);
});

it("gives the short form for a new party the very next key, before anything is drawn", () => {
  draw(<Buyer />);
  const field = page.getByRole("combobox").element() as HTMLInputElement;
  flushSync(() => field.focus());
  field.setRangeText("Naya Bazaar");
  flushSync(() => field.dispatchEvent(new Event("input", { bubbles: true })));
  flushSync(() => field.dispatchEvent(new KeyboardEvent("keydown", { key: "Enter", bubbles: true })));
  expect(document.activeElement?.ariaLabel).toBe("Phone (+91...)");
});

it("calls a buyer new only when no party has the name", async () => {
  draw(<Buyer />);
  const note = page.getByText("New customer — will be saved to your Customer register.");
  await page.getByRole("combobox").fill("sri traders");
  expect(note.elements()).toHaveLength(0);
  await page.getByRole("combobox").fill("sri trade");
  await expect.element(note).toBeInTheDocument();
});

it("shows the first who live where the typed text says, also after a letter that meant the last", async () => {
  const names = [...Array.from({ length: 14 }, (_, at) => `Shop ${at + 1}`), "Naik Traders"];
  draw(<Buyer contacts={names.map((name) => aParty({ name, address: "Nagpur" }))} />);
  await page.getByRole("combobox").fill("na");
  const marked = page.getByRole("option", { selected: true });
  await expect.element(marked).toHaveTextContent("Naik Traders");
  const list = marked.element().closest(".suggestions")!;
  expect(list.scrollTop).toBeGreaterThan(0);
  await page.getByRole("combobox").fill("nagpur");
  await expect.element(marked).toHaveTextContent("Create new customer");
  expect(list.scrollTop).toBe(0);
  // On its way there, a mouse marks others.
  const { top } = marked.element().getBoundingClientRect();
  await page.getByRole("option").first().hover();
  await expect.element(marked).toHaveTextContent("Shop 1");
  expect(page.getByRole("option").last().element().getBoundingClientRect().top).toBe(top);
});
