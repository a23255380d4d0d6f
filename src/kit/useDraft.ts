import { useState } from "react";

/** What is typed into a form, and the ways to change it. */
export interface Drafting<Draft> {
  draft: Draft;
  change: (fields: Partial<Draft>) => void;
  /** Ties a control to one field: `<TextField label="Note" {...field("note")} />`. */
  field: <Key extends keyof Draft>(key: Key) => { value: Draft[Key]; onChange: (value: Draft[Key]) => void };
}

/** Holds the fields of a form. The draft is `first` itself until something is changed. */
export function useDraft<Draft extends object>(first: Draft): Drafting<Draft> {
  const [draft, setDraft] = useState(first);
  return {
    draft,
    change: (fields) => setDraft((before) => ({ ...before, ...fields })),
    field: (key) => ({ value: draft[key], onChange: (value) => setDraft((before) => ({ ...before, [key]: value })) }),
  };
}
