import { readdirSync } from "node:fs";
import { Bike } from "lucide-react";
import { expect, it } from "vitest";
import { avatarSrc, initials } from "./avatars";
import { postIcon } from "./posts";

it("ships a picture for each stock avatar, and knows no other", () => {
  const files = readdirSync("public/avatars");
  expect(files).toHaveLength(20);
  for (const file of files) expect(avatarSrc(file.slice("avatar-".length, -".svg".length))).toBe(`/avatars/${file}`);
  expect(["F10", "x9", ""].map(avatarSrc)).toEqual(["", "", ""]);
});

it.each([
  ["  ravi  kumar ", "RK"],
  ["Titli", "T"],
  ["Mohan Lal Gupta", "ML"],
  ["सीता देवी", "सीदे"],
  ["", "?"],
])("shortens %j to %s", (name, letters) => expect(initials(name)).toBe(letters));

it("finds a post's icon however it is written", () => {
  expect([" delivery BOY ", "Teacher", undefined].map(postIcon)).toEqual([Bike, undefined, undefined]);
});
