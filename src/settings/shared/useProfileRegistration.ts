import { useEffect } from "react";
import { platform, useBiz } from "@/store/useBiz";

/** Opening the settings keeps the maker's website up to date, for as long as a cloud account is signed in and sync is on. */
export function useProfileRegistration() {
  useEffect(() => {
    const { user, activeBizId, business, cloudOff } = useBiz.getState();
    if (!user || !activeBizId || cloudOff) return;
    void import("./registerProfile")
      .then(({ createProfileRegistration }) => createProfileRegistration(platform)(activeBizId, business))
      // Its code may not come without a connection; the next opening tries again.
      .catch(() => false);
  }, []);
}
