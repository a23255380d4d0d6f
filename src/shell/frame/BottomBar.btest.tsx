import { Users } from "lucide-react";
import { useState } from "react";
import { MemoryRouter, useLocation } from "react-router";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { draw } from "@/test/draw";
import { BottomBar } from "./BottomBar";

function UnderASheet() {
  const { pathname } = useLocation();
  const [isOpen, setOpen] = useState(true);
  return (
    <>
      <h1>{pathname}</h1>
      <BottomBar items={[{ href: "/crm", label: "Khata", icon: Users, perm: "" }]} path={pathname} />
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
