import { Users } from "lucide-react";
import { useState } from "react";
import { MemoryRouter, useLocation } from "react-router";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import "@/kit/tokens.css";
import "@/kit/kit.css";
import { draw } from "@/test/draw";
import { BottomBar } from "./BottomBar";

const ITEMS = [{ href: "/crm", label: "Khata", icon: Users }];

function UnderASheet() {
  const { pathname } = useLocation();
  const [isOpen, setOpen] = useState(true);
  return (
    <>
      <h1>{pathname}</h1>
      <BottomBar items={ITEMS} path={pathname} />
      {isOpen && (
        <button type="button" className="fixed inset-x-0 bottom-0 z-50 h-12" onClick={() => setOpen(false)}>
          Save
        </button>
      )}
    </>
  );
}

it("stays on the page after a double tap on the button of a sheet that covered it", async () => {
  await page.viewport(360, 740);
  draw(
    <MemoryRouter>
      <UnderASheet />
    </MemoryRouter>,
  );
  await page.getByRole("button", { name: "Save" }).dblClick();
  await expect.element(page.getByRole("heading")).toHaveTextContent(/^\/$/);
  await page.getByRole("link", { name: "Khata" }).click();
  await expect.element(page.getByRole("heading")).toHaveTextContent("/crm");
});

it("does not cover the field being typed into", async () => {
  await page.viewport(360, 360);
  draw(
    <MemoryRouter>
      <input aria-label="GSTIN" style={{ display: "block", marginBlock: 600 }} />
      <BottomBar items={ITEMS} path="/" />
    </MemoryRouter>,
  );
  const field = page.getByLabelText("GSTIN").element() as HTMLElement;
  // There it stood at the lower edge of what the phone's keys left.
  window.scrollTo(0, field.getBoundingClientRect().bottom - innerHeight);
  field.focus();
  const { left, bottom } = field.getBoundingClientRect();
  expect(document.elementFromPoint(left + 2, bottom - 2)).toBe(field);
});
