import { useEffect } from "react";
import { websiteErrand } from "./websiteErrand";

/** Opening the settings keeps the maker's website up to date, for as long as a cloud account is signed in and sync is on. */
export function useProfileRegistration() {
  useEffect(() => websiteErrand((errands) => errands.register()), []);
}
