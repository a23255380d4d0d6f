import { Plus } from "lucide-react";
import { asOptions } from "@/kit/asOptions";
import { Btn } from "@/kit/Btn";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";

interface TabsProps<Tab extends string> {
  tabs: readonly Tab[];
  value: Tab;
  onChange: (tab: Tab) => void;
  /** What the button beside the tabs says; without it there is none. */
  add?: string;
  onAdd?: () => void;
}

/** The tabs of a workspace, and the button that adds to the open one. */
export function Tabs<Tab extends string>({ tabs, value, onChange, add, onAdd }: TabsProps<Tab>) {
  return (
    <ListTools>
      <Segmented label="Workspace" options={asOptions(tabs)} value={value} onChange={onChange} />
      {add && (
        <Btn className="ms-auto max-sm:flex-1" onClick={onAdd}>
          <Plus />
          {add}
        </Btn>
      )}
    </ListTools>
  );
}
