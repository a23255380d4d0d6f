import { expect, it } from "vitest";
import { aSubject } from "@/test/builders";
import { classesToldApart, subjectsToldApart } from "./namesakes";

const names = (list: { name: string }[]) => list.map(({ name }) => name);

it("adds the stream only to classes that share their name", () => {
  const classes = [
    ["Class 11", "Science"],
    ["Class 11", "Commerce"],
    ["Class 11", ""],
    ["Class 12", "Science"],
  ].map(([name, stream]) => ({ id: name + stream, name, stream, createdDate: "2026-04-01" }));
  expect(names(classesToldApart(classes))).toEqual(["Class 11 Science", "Class 11 Commerce", "Class 11", "Class 12"]);
});

it("marks the subjects of other classes that could be taken for the class's own", () => {
  const subjects = [aSubject("Maths", 6, [], ["1"]), aSubject("Maths", 6, [], ["7"]), aSubject("Art", 3, [], ["1"])];
  expect(names(subjectsToldApart(subjects, "7"))).toEqual(["Maths (other classes)", "Maths", "Art"]);
});
