import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import "@/kit/tokens.css";
import "@/kit/kit.css";
import "../shell.css";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { Frame } from "./Frame";

it.each([360, 1280])("moves no page %i pixels wide under the finger for a colleague's bill", async (width) => {
  await page.viewport(width, 640);
  useBiz.setState({ syncNote: null });
  draw(
    <MemoryRouter>
      <Frame>Attendance</Frame>
    </MemoryRouter>,
  );
  const place = () => page.getByRole("main").element().getBoundingClientRect().top;
  const before = place();
  useBiz.setState({ syncNote: { text: "Ravi: 1 sales, 1 invoices.", dupes: [], auto: true } });
  await expect.element(page.getByText("Ravi: 1 sales, 1 invoices.")).toBeVisible();
  expect(place()).toBe(before);
});
