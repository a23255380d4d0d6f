import type { Slice } from "../slice";

export interface SettingsActions {}

export const settingsActions = (_: Slice): SettingsActions => ({});
