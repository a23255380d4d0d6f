import type { ComponentProps } from "react";
import { TextField } from "@/kit/TextField";

/** A typed amount or quantity; a phone shows its number keys. */
export function Figure(props: ComponentProps<typeof TextField>) {
  return <TextField inputMode="decimal" placeholder="0" autoComplete="off" {...props} />;
}
