import { type ComponentProps, type KeyboardEvent, type ReactNode, useId } from "react";
import { cn } from "@/base/classNames";
import { Btn, type BtnProps } from "./Btn";

interface MenuProps extends BtnProps {
  /** The entries: `MenuItem`s. */
  items: ReactNode;
}

/** A button that opens a menu below itself. Its other properties are those of `Btn`. */
export function Menu({ items, ...button }: MenuProps) {
  const id = useId();
  return (
    <>
      <Btn {...button} popoverTarget={id} aria-haspopup="menu" />
      <MenuPanel id={id}>{items}</MenuPanel>
    </>
  );
}

/** The panel of a menu alone, for one that opens by itself: `showPopover()` on the element opens it. */
export function MenuPanel({ className, onToggle, ...rest }: ComponentProps<"div">) {
  return (
    <div
      popover="auto"
      role="menu"
      tabIndex={-1}
      className={cn("pop menu", className)}
      onKeyDown={moveBetweenEntries}
      onToggle={(event) => {
        if (event.newState === "open") entriesOf(event.currentTarget)[0]?.focus();
        onToggle?.(event);
      }}
      onClick={(event) => event.target !== event.currentTarget && event.currentTarget.hidePopover()}
      {...rest}
    />
  );
}

/** One entry of a `Menu`; choosing it closes the menu. */
export function MenuItem({ className, ...rest }: ComponentProps<"button">) {
  return <button type="button" role="menuitem" className={cn("opt", className)} {...rest} />;
}

const entriesOf = (menu: HTMLElement) => [...menu.querySelectorAll<HTMLElement>("[role=menuitem]:not(:disabled)")];

function moveBetweenEntries(event: KeyboardEvent<HTMLElement>) {
  const all = entriesOf(event.currentTarget);
  const at = all.indexOf(document.activeElement as HTMLElement);
  const letter = event.key.toLowerCase();
  const next =
    { ArrowDown: at + 1, ArrowUp: at < 1 ? all.length - 1 : at - 1, Home: 0, End: all.length - 1 }[event.key] ??
    (letter.length === 1 && letter !== " "
      ? all.findIndex((item) => item.textContent.trim().toLowerCase().startsWith(letter))
      : -1);
  if (next < 0 || all.length === 0) return;
  event.preventDefault();
  all[next % all.length]?.focus();
}
