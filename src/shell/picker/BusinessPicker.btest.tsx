import { expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { BusinessPicker } from "./BusinessPicker";

const entry = (id: string, name: string) => ({ id, name, updatedAt: "2026-07-20T10:00:00.000Z" });
const button = (name: string) => page.getByRole("button", { name });

it("asks for the PIN of a cloud copy that the present one does not open, until it is right", async () => {
  const pullCloudBusiness = vi.fn(async (_uid: string, _id: string, secret?: string) =>
    secret === "482913" ? { ok: true } : { ok: false, error: "Wrong PIN?", needsSecret: true as const },
  );
  const user = { uid: "u1", name: "Asha", email: "asha@example.com" };
  useBiz.setState({ user, cloudBiz: [entry("b2", "Sri Oils")], fetchCloudIndex: async () => {}, pullCloudBusiness });
  draw(<BusinessPicker />);
  await button("Download Sri Oils").click();
  const field = page.getByRole("dialog").getByRole("textbox");
  await field.fill("111111");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Wrong PIN?")).toBeVisible();
  await field.fill("482913");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(pullCloudBusiness.mock.calls).toEqual([undefined, "111111", "482913"].map((pin) => ["u1", "b2", pin]));
});

it("says before a deletion what only this device has of the open business", async () => {
  const businesses = [entry("b1", "Sri Traders"), entry("b2", "Sri Oils")];
  useBiz.setState({ businesses, activeBizId: "b1", liveSync: { state: "offline", pending: 3 } });
  draw(<BusinessPicker />);
  const question = page.getByRole("alertdialog");
  await button("Delete Sri Traders").click();
  await expect.element(question).toHaveTextContent("3 changes are only on this device");
  await question.getByRole("button", { name: "Cancel" }).click();
  await button("Delete Sri Oils").click();
  await expect.element(question).not.toHaveTextContent("only on this device");
});
