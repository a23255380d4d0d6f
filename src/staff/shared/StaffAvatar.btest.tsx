import { expect, it, onTestFinished } from "vitest";
import { draw } from "@/test/draw";
import { StaffAvatar } from "./StaffAvatar";

it("shows the photo, else the stock face from the program's own folder, else the initials", () => {
  document.documentElement.dataset.root = "/my/shop/";
  onTestFinished(() => document.documentElement.removeAttribute("data-root"));
  const shown = (photo: string, avatar: string) => {
    const place = draw(<StaffAvatar name="Ravi Kale" photo={photo} avatar={avatar} />);
    return place.querySelector("img")?.getAttribute("src") ?? place.textContent;
  };
  expect(shown("data:,photo", "m3")).toBe("data:,photo");
  expect(shown("", "m3")).toBe("/my/shop/avatars/avatar-m3.svg");
  expect(shown("", "x9")).toBe("RK");
});
