import { ArrowDown, ArrowUp, EyeOff, Pin, PinOff } from "lucide-react";
import { Badge } from "@/kit/Badge";
import { Modal } from "@/kit/Modal";
import type { NavItem } from "@/navigation/navItem";
import type { Navigation } from "@/navigation/useNavigation";

/** What can be done with an entry of the phone's menu. */
export function OptionsSheet({
  item: { href, label, icon: Icon },
  navigation,
  onClose,
}: {
  item: NavItem;
  navigation: Navigation;
  onClose: () => void;
}) {
  const isPinned = navigation.pins.includes(href);
  const act = (action: (href: string) => void) => () => {
    action(href);
    onClose();
  };

  return (
    <Modal
      open
      onClose={onClose}
      title={
        <span className="flex items-center gap-2">
          <Icon className="text-accent" />
          {label}
        </span>
      }
    >
      <p className="small mb-2">{isPinned ? "Pinned to Quick Access bar" : "App options"}</p>
      <div className="sheet-options">
        <button type="button" className="row" onClick={act(navigation.moveUp)}>
          <ArrowUp /> Move Up
        </button>
        <button type="button" className="row" onClick={act(navigation.moveDown)}>
          <ArrowDown /> Move Down
        </button>
        <button type="button" className="row" onClick={act(navigation.togglePin)}>
          {isPinned ? <PinOff /> : <Pin />}
          <span className="grow">{isPinned ? "Remove from Quick Access" : "Add to Quick Access (Bottom Bar)"}</span>
          <Badge>Mobile Bar</Badge>
        </button>
        {href !== "/" && (
          <button type="button" className="row" onClick={act(navigation.hide)}>
            <EyeOff /> Hide App
          </button>
        )}
      </div>
    </Modal>
  );
}
