import { Users } from "lucide-react";
import { MENU_CHANGED, showStaffPages } from "@/navigation/menuChoices";
import { platform, useBiz } from "@/store/useBiz";
import { SettingCard } from "../shared/SettingCard";

const MODES = [
  ["individual", "Individual (just me)"],
  ["team", "Team"],
] as const;

function choose(staffMode: "individual" | "team") {
  useBiz.getState().setBusiness({ staffMode });
  if (staffMode === "individual" || showStaffPages(platform.storage)) window.dispatchEvent(new Event(MENU_CHANGED));
}

/** Whether the menu has the pages for staff. */
export function TeamModeCard() {
  const chosen = useBiz((state) => state.business.staffMode) ?? "team";
  return (
    <SettingCard
      icon={<Users />}
      title="Team mode"
      sub="Individual hides staff, attendance and salary from the menu. Turn team mode on the day you hire."
    >
      <div className="choices max-w-md grid-cols-2">
        {MODES.map(([mode, label]) => (
          <button
            key={mode}
            type="button"
            className="choice"
            aria-pressed={mode === chosen}
            onClick={() => choose(mode)}
          >
            {label}
          </button>
        ))}
      </div>
    </SettingCard>
  );
}
