import { type Ref, useImperativeHandle, useLayoutEffect, useRef } from "react";

/** Tells the browser what is wrong with a field, so that no `<form>` around it is sent, whatever its screen checks. */
export function useFault(fault: string, outer: Ref<HTMLInputElement> | undefined) {
  const input = useRef<HTMLInputElement>(null);
  useImperativeHandle(outer, () => input.current!, []);
  useLayoutEffect(() => input.current?.setCustomValidity(fault), [fault]);
  return input;
}

/** The browser gives a time that is typed by half as an empty one. */
const isFaulty = ({ validity }: HTMLInputElement) => validity.customError || validity.badInput;

/** Goes to the first such field of a form and says what is wrong; false when there is none. */
export const showsFault = (form: HTMLFormElement) =>
  [...form.querySelectorAll("input")].some((input) => isFaulty(input) && !input.reportValidity());
