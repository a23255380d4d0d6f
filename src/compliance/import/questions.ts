/** What only the user knows. The import waits for the answers to all questions that its plan asks. */
export interface Question<Value extends string = string> {
  text: string;
  options: readonly { value: Value; label: string }[];
  /** Several may be ticked, at least one. */
  isMany?: boolean;
}

/** The values that were picked, by question. They are kept as long as the file is open. */
export type Answers = Readonly<Record<string, readonly string[]>>;

/** A question is known by all that it says. Where other columns change that, it is another one, and open again. */
export const idOf = ({ text, options }: Question) => [text, ...options.map(({ label }) => label)].join("\n");

export interface Asking {
  /** All that were asked so far, in their order. */
  asked: Question[];
  /** Gives what was picked, nothing while the question is open. */
  ask<Value extends string>(question: Question<Value>): readonly Value[];
}

/** Lets each step of an import ask where it needs to, and go on with what is answered. */
export function asking(answers: Answers): Asking {
  const asked: Question[] = [];
  return {
    asked,
    ask<Value extends string>(question: Question<Value>) {
      asked.push(question);
      return (answers[idOf(question)] ?? []) as Value[];
    },
  };
}

export const quoted = (name: string) => `“${name}”`;
