import { urlText } from "@/base/links";
import type { Patient } from "@/store/records/clinic";

/** Whether a patient's name, phone or id holds the text, which is in small letters. */
export const patientHas = ({ name, phone, id }: Patient, text: string): boolean =>
  name.toLowerCase().includes(text) || Boolean(phone?.includes(text)) || id.toLowerCase().includes(text);

/** The prescription pad, opened for one patient. */
export const padLink = (patientId = "", name = ""): string =>
  `/prescriptions?patientId=${urlText(patientId)}&name=${urlText(name)}`;

/** Whether a typed name can be that of a patient, part of it typed or something added. */
export const isStillNamed = ({ name }: Patient, typed: string): boolean =>
  name.startsWith(typed) || typed.startsWith(name);
