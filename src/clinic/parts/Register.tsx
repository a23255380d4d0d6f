import { Plus } from "lucide-react";
import type { ComponentProps, ReactNode } from "react";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { ListTools } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { ClinicHead } from "./ClinicHead";
import { Counters } from "./Counters";
import { ListSection } from "./ListSection";

export interface RegisterWords {
  head: { title: string; badge: string; sub: string };
  table: { title: string; sub: string };
  icon: ReactNode;
  search: string;
  add: string;
  addFirst: string;
  samples: string;
  none: string;
  noMatch: string;
}

interface RegisterProps {
  words: RegisterWords;
  counters: ComponentProps<typeof Counters>["of"];
  search: { value: string; onChange: (text: string) => void };
  chips: ReactNode;
  /** It has no record at all, and offers samples. */
  isEmpty: boolean;
  onAdd: () => void;
  onSamples: () => void;
  /** The table; nothing where no record passes the search and the chips. */
  children: ReactNode;
}

/** A page that keeps one list: its counters, its search and chips, its table or what to do without one. */
export function Register({ words, counters, search, chips, isEmpty, onAdd, onSamples, children }: RegisterProps) {
  const samples = isEmpty && (
    <Btn tone="ghost" onClick={onSamples}>
      {words.samples}
    </Btn>
  );
  const firstSteps = isEmpty && (
    <div className="flex flex-wrap justify-center gap-2">
      <Btn tone="ghost" onClick={onAdd}>
        {words.addFirst}
      </Btn>
      {samples}
    </div>
  );

  return (
    <>
      <ClinicHead
        {...words.head}
        action={
          <>
            {samples}
            <Btn icon={<Plus />} onClick={onAdd}>
              {words.add}
            </Btn>
          </>
        }
      />
      <Counters of={counters} />
      <ListSection {...words.table}>
        <ListTools>
          <SearchInput placeholder={words.search} {...search} />
        </ListTools>
        {chips}
        {children || <Empty icon={words.icon} title={isEmpty ? words.none : words.noMatch} action={firstSteps} />}
      </ListSection>
    </>
  );
}
