import { Menu } from "lucide-react";
import { Link } from "react-router";
import { Btn } from "@/kit/Btn";
import { NotificationBell } from "../bell/NotificationBell";
import { SyncNoteBanner } from "./Banners";
import { LiveSyncChip } from "./LiveSyncChip";
import { Wordmark } from "./Wordmark";

/** The header of a phone. */
export function Topbar({ onMenu }: { onMenu: () => void }) {
  return (
    <header className="topbar">
      <Btn tone="icon" aria-label="Open mobile navigation menu" onClick={onMenu}>
        <Menu />
      </Btn>
      <div className="brand relative">
        <Link to="/" className="flex w-fit">
          <Wordmark />
        </Link>
        <SyncNoteBanner passing />
      </div>
      <LiveSyncChip />
      <NotificationBell />
    </header>
  );
}
