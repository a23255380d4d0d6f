import type { Slice } from "../slice";

export interface ProductActions {}

export const productActions = (_: Slice): ProductActions => ({});
