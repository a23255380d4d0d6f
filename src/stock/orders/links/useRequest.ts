import { useCallback, useState } from "react";
import { shareErrorText } from "./shareRequests";

/** Whether a request of the links is under way, and why the last one failed. */
export function useRequest() {
  const [state, setState] = useState({ busy: false, error: "" });
  const run = useCallback((request: () => Promise<unknown>) => {
    setState({ busy: true, error: "" });
    request().then(
      () => setState({ busy: false, error: "" }),
      (error: unknown) => setState({ busy: false, error: shareErrorText(error) }),
    );
  }, []);
  return { ...state, run };
}
