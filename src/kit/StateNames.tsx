import { INDIAN_STATES } from "@/store/gst/states";

/** The states of India as suggestions, for the text field that has this id as its `list`. */
export const StateNames = ({ id }: { id: string }) => (
  <datalist id={id}>
    {INDIAN_STATES.map((name) => (
      <option key={name}>{name}</option>
    ))}
  </datalist>
);
