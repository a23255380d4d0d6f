import { type RefObject, useLayoutEffect, useRef } from "react";
import { focusForKeys } from "@/kit/useDialog";
import { textFields } from "./fields";
import { enterStep } from "./stepMotion";

/** Shows each new step from its top, in motion, and puts the caret where a keyboard goes on. */
export function useStepEntrance(frame: RefObject<HTMLFormElement | null>, step: number, direction: 1 | -1) {
  const left = useRef<{ step: number; focused: Element | null }>(null);
  useLayoutEffect(() => {
    const form = frame.current!;
    const leave = () => void (left.current = { step, focused: document.activeElement });
    // While a newly chosen language loads, the step is hidden and loses the focus. It does not enter anew after that.
    if (left.current?.step === step) {
      const { focused } = left.current;
      if (focused instanceof HTMLElement && form.contains(focused)) focused.focus({ preventScroll: true });
      return leave;
    }
    window.scrollTo(0, 0);
    focusForKeys(firstStop(form));
    const entrance = enterStep(form, direction);
    return () => {
      leave();
      entrance?.complete();
    };
  }, [frame, step, direction]);
}

function firstStop(form: HTMLFormElement): HTMLElement | null {
  const fields = textFields(form);
  return fields.find((field) => field.value === "") ?? fields[0] ?? form.querySelector<HTMLElement>("[type=submit]");
}
