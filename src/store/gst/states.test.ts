/*
 * Pins both state lists by length, and the address names also by spelling and place.
 */
import { expect, it } from "vitest";
import { GST_STATE_CODES, INDIAN_STATES } from "./states";

it("spells the states for addresses, states before union territories", () => {
  expect(GST_STATE_CODES).toHaveLength(37);
  // One fewer than the GST codes, because code 97 names no state that an address could use.
  expect(INDIAN_STATES).toHaveLength(36);
  expect([INDIAN_STATES[0], INDIAN_STATES[23], INDIAN_STATES[27]]).toEqual([
    "Andhra Pradesh",
    "Telangana",
    "West Bengal",
  ]);
  expect(INDIAN_STATES.slice(28)).toEqual([
    "Andaman and Nicobar Islands",
    "Chandigarh",
    "Dadra and Nagar Haveli and Daman and Diu",
    "Delhi",
    "Jammu and Kashmir",
    "Ladakh",
    "Lakshadweep",
    "Puducherry",
  ]);
});
