import { Users } from "lucide-react";
import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import "@/kit/tokens.css";
import "@/kit/kit.css";
import { draw } from "@/test/draw";
import { BottomBar } from "./BottomBar";

const ITEMS = [{ href: "/crm", label: "Khata", icon: Users }];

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
