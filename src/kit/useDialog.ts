import { type RefObject, type SyntheticEvent, useEffectEvent, useLayoutEffect, useRef } from "react";
import { create } from "zustand";

interface OpenDialog {
  element: HTMLDialogElement;
  /** Grows with each dialog that opens. */
  turn: number;
  /** What had the focus before, and gets it back. */
  opener: Element | null;
  locksPage: boolean;
  /** Asks it to close, or to go on to something else; one with typed text asks back first. */
  ask: (leave?: () => void) => void;
  /** The key pressed last in it. */
  lastKey?: string;
  /** Where it was pressed last. */
  lastPress?: Place;
}

interface Place {
  x: number;
  y: number;
}

/** Two presses that are less apart, in milliseconds, are one press too many. */
const DOUBLE_PRESS = 500;
/** Two taps that are less apart, in pixels, are on the same place. */
const FINGERTIP = 24;

let turns = 0;

/** The dialogs on the screen, the topmost last. The window has one screen, so there is one list. */
const useOpenDialogs = create(() => ({ dialogs: [] as readonly OpenDialog[], overflowBefore: "" }));

const topmost = () => useOpenDialogs.getState().dialogs.at(-1);

/** Where floating things go: everything outside the topmost dialog is dead while it is open. */
export function useTopLayer(): HTMLElement {
  return useOpenDialogs(({ dialogs }) => dialogs.at(-1)?.element ?? document.body);
}

/** Calls back as soon as a dialog covers the page, at once if one does already. The result calls it off. */
export function onceCovered(act: () => void): () => void {
  const callOff = useOpenDialogs.subscribe(({ dialogs }) => {
    if (dialogs.length === 0) return;
    callOff();
    act();
  });
  if (topmost()) {
    callOff();
    act();
  }
  return callOff;
}

/** Whether a dialog is open, or waits with what is typed in it behind the list of businesses. */
export const hasDialog = () => document.querySelector("dialog") !== null;
/** Whether keys pressed now belong to the form of this element, and to no dialog above it. */
export const isOnTop = (element: Element) => topmost()?.element.contains(element) ?? true;
/**
 * Asks the topmost dialog to close, as Escape does, or to `leave` for something else; what is typed may hold it back.
 * False when none is open.
 */
export function askToClose(leave?: () => void): boolean {
  const dialog = topmost();
  dialog?.ask(leave);
  return dialog !== undefined;
}

/** Tells the forms in a dialog that it is about to close. One that holds typed text prevents it, and asks. */
export const LEAVE = "leave";
/** Whether a dialog may be left at once. Else a form in it calls `leave` when its text may go. */
export const mayLeave = (dialog: Element | null, leave: () => void): boolean =>
  !dialog || dialog.dispatchEvent(new CustomEvent(LEAVE, { cancelable: true, detail: leave }));

const stop = (event: SyntheticEvent) => event.stopPropagation();

/**
 * For the `<dialog>`: React hands its events on to the parts around the one that opened it, so that saving a new party
 * would also send the bill form it was opened from.
 */
export const KEEP_INSIDE = { onClick: stop, onSubmit: stop };

const FIELDS =
  "input:not([readonly], :disabled, [type=hidden]), select:not(:disabled), textarea:not([readonly], :disabled)";
const STOPS =
  "a[href], button:not(:disabled), input:not(:disabled, [type=hidden]), select:not(:disabled), textarea:not(:disabled), summary, [tabindex]";

/**
 * Makes a `<dialog>` modal while `open`: Escape, Tab and a press on its ground belong to the topmost one, and the focus
 * goes back to where it came from. Focus on opening goes to the first child marked `data-autofocus`, else to the first
 * field; on a touch screen to the panel, so that no keyboard covers it.
 */
export function useDialog(
  open: boolean,
  onClose: (leave?: () => void) => void,
  locksPage = false,
  groundCloses = true,
): RefObject<HTMLDialogElement | null> {
  const ref = useRef<HTMLDialogElement>(null);
  const ask = useEffectEvent(onClose);
  // What hides the page only hides a dialog, which then goes on where it was.
  const kept = useRef<Pick<OpenDialog, "turn" | "opener">>(null);

  useLayoutEffect(() => {
    const dialog = ref.current;
    if (!open) kept.current = null;
    if (!open || !dialog) return;
    kept.current ??= { turn: ++turns, opener: document.activeElement };
    const entry: OpenDialog = {
      ...kept.current,
      element: dialog,
      locksPage,
      ask: (leave) => ask(leave),
    };
    const listening = new AbortController();
    const { signal } = listening;

    const onKey = (event: KeyboardEvent) => {
      if (topmost() !== entry) return;
      entry.lastKey = event.key;
      if (event.defaultPrevented) return;
      if (event.key === "Escape" && !document.querySelector('[popover="auto"]:popover-open')) {
        // Refused here and not in "cancel": the browser lets a page refuse only once.
        event.preventDefault();
        ask();
      }
      if (event.key === "Tab") keepTabInside(event, dialog);
    };
    window.addEventListener("keydown", onKey, { signal });

    // The back key of a phone asks with "cancel", and may close the dialog without asking.
    dialog.addEventListener(
      "cancel",
      (event) => {
        if (event.target !== dialog) return;
        event.preventDefault();
        ask();
      },
      { signal },
    );
    dialog.addEventListener(
      "close",
      (event) => {
        if (event.target !== dialog || dialog.open) return;
        dialog.showModal();
        ask();
      },
      { signal },
    );

    // A press that began in a field and slipped out is no press on the ground. Nor is the second half of the double
    // click that opened the dialog.
    let pressedGround = false;
    dialog.addEventListener(
      "pointerdown",
      ({ target, x, y }) => {
        pressedGround = target === dialog;
        entry.lastPress = { x, y };
      },
      { signal },
    );
    dialog.addEventListener(
      "click",
      (event) => {
        if (groundCloses && event.target === dialog && pressedGround && event.detail < 2) ask();
      },
      { signal },
    );

    show(entry);
    return () => {
      listening.abort();
      hide(entry);
    };
  }, [open, locksPage, groundCloses]);

  return ref;
}

function show(entry: OpenDialog) {
  const { dialogs } = useOpenDialogs.getState();
  if (entry.locksPage && !dialogs.some((dialog) => dialog.locksPage)) {
    useOpenDialogs.setState({ overflowBefore: document.body.style.overflow });
    document.body.style.overflow = "hidden";
  }
  // When the page shows again, a question comes back before the form that asks it.
  const above = dialogs.filter(({ turn }) => turn > entry.turn);
  useOpenDialogs.setState({ dialogs: [...dialogs.filter((other) => !above.includes(other)), entry, ...above] });

  // Keeps the browser from focusing the first field by itself.
  entry.element.querySelector(".dialog")?.setAttribute("autofocus", "");
  for (const { element } of [entry, ...above]) {
    element.close();
    element.showModal();
  }
  dropSecondHalf();

  const panel = topmost()?.element.querySelector<HTMLElement>(".dialog");
  const first = panel?.querySelector<HTMLElement>("[data-autofocus]") ?? panel?.querySelector<HTMLElement>(FIELDS);
  focusForKeys(first);
}

/** Gives a field the focus, except on a touch screen, where its keyboard would cover the dialog. */
export function focusForKeys(field: HTMLElement | null | undefined): void {
  if (!matchMedia("(pointer: coarse)").matches) field?.focus({ preventScroll: true });
}

function hide(entry: OpenDialog) {
  const others = useOpenDialogs.getState().dialogs.filter((dialog) => dialog !== entry);
  // Two dialogs may close in one step, the lower one first: the upper one then returns the focus past it.
  for (const other of others) if (entry.element.contains(other.opener)) other.opener = entry.opener;
  useOpenDialogs.setState({ dialogs: others });

  if (entry.locksPage && !others.some((dialog) => dialog.locksPage)) {
    document.body.style.overflow = useOpenDialogs.getState().overflowBefore;
  }
  // Chromium would leave the cursor in here, and the field that gets the focus back would take no key.
  getSelection()?.removeAllRanges();
  entry.element.close();
  dropSecondHalf(entry.lastPress);
  if (entry.lastKey === "Enter") dropSecondEnter(entry.opener);
  if (entry.opener instanceof HTMLElement && entry.opener.isConnected) entry.opener.focus({ preventScroll: true });
}

/** The Enter that saved a form is often pressed twice, and would open the next one by the button that gets the focus back. */
function dropSecondEnter(opener: Element | null) {
  const closedAt = performance.now();
  const onKey = (press: KeyboardEvent) => {
    const isSecond = press.key === "Enter" && press.timeStamp - closedAt < DOUBLE_PRESS;
    if (isSecond && press.target === opener) press.preventDefault();
  };
  // Not for long: the opener leads to the whole page.
  window.addEventListener("keydown", onKey, { capture: true, once: true, signal: AbortSignal.timeout(1000) });
}

/**
 * A double tap on a dialog's button must not also press what lay below it: on a phone, the bar of pages. Nor may the one
 * that opens a dialog answer it: "Delete" often stands where the question has its own.
 */
function dropSecondHalf(pressed?: Place) {
  const since = performance.now();
  const onClick = (click: PointerEvent) => {
    // A dialog that saves closes late on a slow phone. Then the browser counts the second tap as one of its own.
    const isLateTap =
      click.pointerType === "touch" &&
      click.timeStamp - since < DOUBLE_PRESS &&
      pressed !== undefined &&
      Math.hypot(click.x - pressed.x, click.y - pressed.y) < FINGERTIP;
    if (click.detail < 2 && !isLateTap) return;
    click.preventDefault();
    click.stopPropagation();
  };
  window.addEventListener("click", onClick, { capture: true, once: true });
}

function keepTabInside(event: KeyboardEvent, dialog: HTMLDialogElement) {
  const stops = [...dialog.querySelectorAll<HTMLElement>(STOPS)].filter(
    (stop) => stop.tabIndex >= 0 && stop.checkVisibility(),
  );
  if (stops.length === 0) return;
  const at = stops.indexOf(document.activeElement as HTMLElement);
  const leaves = event.shiftKey ? at <= 0 : at === stops.length - 1;
  if (!leaves) return;
  event.preventDefault();
  stops.at(event.shiftKey ? -1 : 0)?.focus();
}
