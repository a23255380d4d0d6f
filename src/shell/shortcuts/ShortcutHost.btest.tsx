import { Newspaper, ReceiptIndianRupee } from "lucide-react";
import { useState } from "react";
import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useShortcut } from "@/navigation/useShortcut";
import { draw } from "@/test/draw";
import { ShortcutHost } from "./ShortcutHost";

it("saves what a field hands on only when it is left, and keeps the cursor there", async () => {
  const saved: string[] = [];
  function Form() {
    const [name, setName] = useState("");
    useShortcut("form.save", () => saved.push(name));
    return <input aria-label="Item" onBlur={({ target }) => setName(target.value)} />;
  }
  draw(
    <MemoryRouter>
      <ShortcutHost nav={[]} pages={[]} />
      <Form />
    </MemoryRouter>,
  );
  await page.getByLabelText("Item").click();
  await userEvent.keyboard("Rice{Control>}s{/Control}");
  await userEvent.keyboard(" 25 kg{Control>}s{/Control}");
  expect(saved).toEqual(["Rice", "Rice 25 kg"]);
});

it("names a key in the list of pages only where the key opens that page", async () => {
  const nav = [{ href: "/invoices", label: "Invoices", icon: ReceiptIndianRupee }];
  const pages = [{ href: "/news", label: "News", icon: Newspaper }, ...nav];
  draw(
    <MemoryRouter>
      <ShortcutHost nav={nav} pages={pages} />
    </MemoryRouter>,
  );
  await userEvent.keyboard("{Control>}k{/Control}");
  await expect.element(page.getByRole("option", { name: "Invoices" })).toHaveTextContent("InvoicesAlt1");
  await expect.element(page.getByRole("option", { name: "News" })).toHaveTextContent(/^News$/);
});
