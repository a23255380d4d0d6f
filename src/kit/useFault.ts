import { type Ref, useImperativeHandle, useLayoutEffect, useRef } from "react";

/** Tells the browser what is wrong with a field, so that no `<form>` around it is sent, whatever its screen checks. */
export function useFault(fault: string, outer: Ref<HTMLInputElement> | undefined) {
  const input = useRef<HTMLInputElement>(null);
  useImperativeHandle(outer, () => input.current!, []);
  useLayoutEffect(() => input.current?.setCustomValidity(fault), [fault]);
  return input;
}
