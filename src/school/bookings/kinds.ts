import { MapPin, Phone, Users, Video, Wrench } from "lucide-react";

/** What can be booked, in the order of the form. */
export const KINDS = [
  { id: "service", label: "ap_kind_service", hint: "ap_kind_salon", Icon: Wrench },
  { id: "meeting", label: "ap_kind_meeting", hint: "ap_kind_client", Icon: Users },
  { id: "visit", label: "ap_kind_visit", hint: "ap_kind_visit", Icon: MapPin },
  { id: "call", label: "ap_kind_call", hint: "ap_kind_call", Icon: Phone },
  { id: "other", label: "ap_kind_other_lbl", hint: "ap_kind_other", Icon: Video },
] as const;

/** The kind of a booking. One from before there were kinds is a service. */
export const kindOf = ({ kind }: { kind?: string }) => KINDS.find(({ id }) => id === (kind || "service"));
