import { type RefObject, useLayoutEffect } from "react";
import { textFields } from "./fields";
import { enterStep } from "./stepMotion";

/** Shows each new step from its top, in motion, and puts the caret where a keyboard goes on. */
export function useStepEntrance(frame: RefObject<HTMLFormElement | null>, step: number, direction: 1 | -1) {
  useLayoutEffect(() => {
    const form = frame.current!;
    window.scrollTo(0, 0);
    // On touch the on-screen keyboard would jump up and cover the step.
    if (matchMedia("(pointer: fine)").matches) firstStop(form)?.focus({ preventScroll: true });
    const entrance = enterStep(form, direction);
    return () => entrance?.complete();
  }, [frame, step, direction]);
}

function firstStop(form: HTMLFormElement): HTMLElement | null {
  const fields = textFields(form);
  return fields.find((field) => field.value === "") ?? fields[0] ?? form.querySelector<HTMLElement>("[type=submit]");
}
