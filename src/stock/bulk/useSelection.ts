import { useCallback, useState } from "react";

/** The picked items of a list, by id, in the order in which they were picked. */
export function useSelection() {
  const [ids, setIds] = useState<ReadonlySet<string>>(new Set());
  const toggle = useCallback(
    (id: string) =>
      setIds((before) => {
        const after = new Set(before);
        if (!after.delete(id)) after.add(id);
        return after;
      }),
    [],
  );
  return { ids, toggle, replace: (all: string[]) => setIds(new Set(all)), clear: () => setIds(new Set()) };
}

export type Selection = ReturnType<typeof useSelection>;
