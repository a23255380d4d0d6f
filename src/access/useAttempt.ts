import { useState } from "react";

/** One try at a time to get in. A task answers with what went wrong, or with nothing; `failed` stands for its crash. */
export function useAttempt(failed = "Could not open. Try again.") {
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState("");

  async function run(task: () => Promise<string>) {
    if (isBusy) return;
    setError("");
    setBusy(true);
    setError(await task().catch(() => failed));
    setBusy(false);
  }

  return { isBusy, error, setError, run };
}
