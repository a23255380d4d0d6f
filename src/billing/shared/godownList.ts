import type { Godown } from "@/store/records/stock";

/** The places where stock lies, the main one first: it is always there and never stored. */
export function godownList(godowns: readonly Godown[] = []): Godown[] {
  return [{ id: "", name: "Main" }, ...godowns];
}

/** The same places as the entries of a drop-down list. */
export function godownOptions(godowns: readonly Godown[]): { value: string; label: string }[] {
  return godownList(godowns).map(({ id, name }) => ({ value: id, label: name }));
}
