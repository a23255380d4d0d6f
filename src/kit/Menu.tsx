import { type ComponentProps, type KeyboardEvent, type ReactNode, useId, useRef } from "react";
import { cn } from "@/base/classNames";
import { Btn, type BtnProps } from "./Btn";

interface MenuProps extends BtnProps {
  /** The entries: `MenuItem`s. */
  items: ReactNode;
}

/** A button that opens a menu below itself. Its other properties are those of `Btn`. */
export function Menu({ items, ...button }: MenuProps) {
  const id = useId();
  const menu = useRef<HTMLDivElement>(null);
  const entries = () => [...menu.current!.querySelectorAll<HTMLElement>("[role=menuitem]:not(:disabled)")];

  const onKeyDown = (event: KeyboardEvent) => {
    const all = entries();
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
  };

  return (
    <>
      <Btn {...button} popoverTarget={id} aria-haspopup="menu" />
      <div
        ref={menu}
        id={id}
        popover="auto"
        role="menu"
        tabIndex={-1}
        className="pop menu"
        onKeyDown={onKeyDown}
        onToggle={(event) => event.newState === "open" && entries()[0]?.focus()}
        onClick={(event) => event.target !== menu.current && menu.current?.hidePopover()}
      >
        {items}
      </div>
    </>
  );
}

/** One entry of a `Menu`; choosing it closes the menu. */
export function MenuItem({ className, ...rest }: ComponentProps<"button">) {
  return <button type="button" role="menuitem" className={cn("opt", className)} {...rest} />;
}
