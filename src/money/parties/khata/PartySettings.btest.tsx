/*
 * Draws the settings in a browser and checks which route a single Enter leaves in the store.
 */
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useBiz } from "@/store/useBiz";
import { aParty } from "@/test/builders";
import { draw } from "@/test/draw";
import { PartySettings } from "./PartySettings";

it.each([
  ["Station Road", undefined],
  ["", "Station Road"],
  ["", "station road"],
])("on the route %j, %j and Enter lead to Station Road, and to no longer one", async (beat, typed) => {
  // The longer name comes first, so taking the first route that contains the text would fail here.
  const others = ["Station Road East", "Station Road"].map((name) => aParty({ name, beat: name }));
  useBiz.setState({ contacts: [aParty({ id: "sri", beat }), ...others] });
  const Settings = () => <PartySettings party={useBiz((state) => state.contacts[0])} isScoped={false} />;
  draw(<Settings />);
  await page.getByText("Salesman & route").click();
  const field = page.getByRole("combobox", { name: "Beat / route" });
  await field.click();
  // Without typed text, Enter must leave the stored route as it is.
  if (typed) await field.fill(typed);
  await userEvent.keyboard("{Enter}");
  expect(useBiz.getState().contacts[0].beat).toBe("Station Road");
});
