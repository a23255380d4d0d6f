import { PanelLeft } from "lucide-react";
import { useEffect, useState } from "react";
import { Btn } from "@/kit/Btn";
import { MENU_HIDDEN_KEY, MENU_ORDER_KEY } from "@/navigation/menuChoices";
import { onMenuChange, tellMenuChange } from "@/navigation/useNavigation";
import { platform } from "@/store/useBiz";
import { SettingCard } from "../shared/SettingCard";
import { sidebarLayout } from "./sidebarLayout";

function forget(key: string) {
  platform.storage.remove(key);
  tellMenuChange();
}

/** Puts the side menu back as it was at first. */
export function SidebarCard() {
  const [{ hasOrder, hidden }, setLayout] = useState(() => sidebarLayout(platform.storage));
  useEffect(() => onMenuChange(() => setLayout(sidebarLayout(platform.storage))), []);

  return (
    <SettingCard
      icon={<PanelLeft />}
      title="Sidebar Apps & Layout"
      sub="Rearrange apps by dragging them in the sidebar, or right-click any app to move or hide it. Reset your layout anytime here."
    >
      <div className="grid gap-2 sm:flex">
        <Btn tone="ghost" disabled={!hasOrder} onClick={() => forget(MENU_ORDER_KEY)}>
          Reset App Order
        </Btn>
        <Btn tone="ghost" disabled={hidden === 0} onClick={() => forget(MENU_HIDDEN_KEY)}>
          Unhide All Apps{hidden > 0 && ` (${hidden})`}
        </Btn>
      </div>
    </SettingCard>
  );
}
