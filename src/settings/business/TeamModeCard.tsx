import { Users } from "lucide-react";
import { PressButtons } from "@/kit/Choice";
import { showStaffPages } from "@/navigation/menuChoices";
import { tellMenuChange } from "@/navigation/useNavigation";
import { platform, useBiz } from "@/store/useBiz";
import { SettingCard } from "../shared/SettingCard";

const MODES = [
  { value: "individual", label: "Individual (just me)" },
  { value: "team", label: "Team" },
] as const;

function choose(staffMode: "individual" | "team") {
  useBiz.getState().setBusiness({ staffMode });
  if (staffMode === "individual" || showStaffPages(platform.storage)) tellMenuChange();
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
      <div className="max-w-md">
        <PressButtons value={chosen} onChange={choose} options={MODES} />
      </div>
    </SettingCard>
  );
}
