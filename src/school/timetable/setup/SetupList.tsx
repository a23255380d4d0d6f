import { Plus, Trash2 } from "lucide-react";
import { type ComponentType, type ReactNode, useState } from "react";
import type { WithId } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";

interface SetupListProps<Item> {
  items: readonly Item[];
  words: { title: string; add: string; edit: string; remove: string };
  empty: ReactNode;
  /** Opens on an item, or on none for a new one. */
  Editor: ComponentType<{ initial?: Item; onClose: () => void }>;
  /** What is asked before an item is removed. */
  question: (item: Item) => string;
  /** Without it, nothing can be removed. */
  onRemove?: (item: Item) => void;
  /** Name and facts of an item. */
  children: (item: Item) => ReactNode;
}

/** The subjects or the teachers on one sheet, to add, edit and remove. */
export function SetupList<Item extends WithId>(props: SetupListProps<Item>) {
  const { items, words, empty, Editor, question, onRemove, children } = props;
  const [edited, setEdited] = useState<{ item?: Item }>();
  const [doomed, setDoomed] = useState<Item>();

  return (
    <Card as="section" pad="none">
      <SectionHead
        title={words.title}
        action={
          <Btn tone="ghost" icon={<Plus />} onClick={() => setEdited({})}>
            {words.add}
          </Btn>
        }
      />
      {items.length === 0 ? (
        empty
      ) : (
        <ul className="rows" aria-label={words.title}>
          {items.map((item) => (
            <li key={item.id} className="flex items-center gap-1 px-(--card-pad) py-3">
              <div className="min-w-0 flex-1 wrap-anywhere">{children(item)}</div>
              <Btn tone="quiet" onClick={() => setEdited({ item })}>
                {words.edit}
              </Btn>
              {onRemove && (
                <Btn tone="icon" aria-label={words.remove} onClick={() => setDoomed(item)}>
                  <Trash2 />
                </Btn>
              )}
            </li>
          ))}
        </ul>
      )}
      {edited && <Editor initial={edited.item} onClose={() => setEdited(undefined)} />}
      {doomed && (
        <ConfirmDialog
          open
          danger
          title={question(doomed)}
          confirmLabel={words.remove}
          onClose={() => setDoomed(undefined)}
          onConfirm={() => {
            onRemove?.(doomed);
            setDoomed(undefined);
          }}
        />
      )}
    </Card>
  );
}
