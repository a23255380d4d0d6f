import { type KeyboardEvent, startTransition, useEffect, useMemo, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { cn } from "@/base/classNames";
import { dotted } from "@/base/dotted";
import type { PayMode } from "@/billing/shared/payModes";
import { belongsToWord } from "@/kit/belongsToWord";
import { Money } from "@/kit/Money";
import { ListTools } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { Segmented } from "@/kit/Segmented";
import { useDeletedElsewhere } from "@/kit/useDeletedElsewhere";
import { focusForKeys } from "@/kit/useDialog";
import { useSteady } from "@/kit/useSteady";
import { useToday } from "@/kit/useToday";
import { useShortcut } from "@/navigation/useShortcut";
import { isInScope, salesmanScope } from "@/store/parties/salesmanScope";
import { nameKey } from "@/store/parties/matching";
import { meantPlace } from "@/store/parties/typedName";
import { useBiz } from "@/store/useBiz";
import { ensureSavedParty } from "../../shared/savedParty";
import { DuplicatePartiesBanner } from "../duplicates/DuplicatePartiesBanner";
import { KhataDialog } from "./KhataDialog";
import { CollectionList, PartyList } from "./KhataLists";
import { findRows, jewelleryDue, type KhataRow, toCollect, totalOf } from "./khataRows";
import { useKhataRows } from "./useKhata";

/** Who owes how much, and what falls due this week. By keyboard: a few letters of a name, Enter, the amount, Enter. */
export function KhataView({ initialParty }: { initialParty?: string }) {
  const contacts = useBiz((state) => state.contacts);
  const session = useBiz((state) => state.session);
  const [search, setSearch] = useState("");
  // The typed letter shows first, the shorter list right after it.
  const [sought, setSought] = useState("");
  const seek = (text: string) => {
    setSearch(text);
    startTransition(() => setSought(text));
  };
  const [view, setView] = useState<"parties" | "collect">("parties");
  const [openId, setOpenId] = useState(initialParty);
  // Stays from one party to the next: a round of collections is mostly paid one way.
  const [mode, setMode] = useState<PayMode>("cash");

  const scope = salesmanScope(session, contacts);
  const today = useToday();
  const all = useKhataRows(scope, today);
  const rows = useMemo(() => findRows(all, sought), [all, sought]);
  const collections = useMemo(() => toCollect(rows), [rows]);
  const total = useMemo(() => totalOf(rows, "owed"), [rows]);
  const party = contacts.find((contact) => contact.id === openId && isInScope(contact, scope));
  const isGone = Boolean(openId) && !contacts.some(({ id }) => id === openId);
  useDeletedElsewhere(isGone, "This party was merged or deleted on another device.", () => setOpenId(undefined));
  const partyRow = all.find((row) => row.party.id === party?.id);
  const { open } = useSteady({ open: (row: KhataRow) => setOpenId(ensureSavedParty(row.party)) });

  const finder = useRef<HTMLDivElement>(null);
  useEffect(() => focusForKeys(finder.current?.querySelector("input")), []);
  /** What is typed next takes the place of the last name. */
  function searchAnew() {
    const field = finder.current?.querySelector("input");
    field?.focus();
    field?.select();
  }
  useShortcut("payment.take", searchAnew, !party);

  function openFound(event: KeyboardEvent) {
    if (!["Enter", "ArrowDown", "ArrowUp"].includes(event.key) || belongsToWord(event)) return;
    // These keys lead into the list, which may still be that of the letter before.
    flushSync(() => setSought(search));
    if (event.key !== "Enter" || !search.trim()) return;
    const named = findRows(all, search);
    const found = view === "parties" ? named : toCollect(named);
    const isWhole = ({ party }: KhataRow) => nameKey(party.name) === nameKey(search);
    // Figures from the middle of a phone mean nobody.
    const isMeant = ({ party }: KhataRow) =>
      nameKey(party.name).includes(nameKey(search)) || meantPlace([party], search) >= 0;
    const meant = found.find(isWhole) ?? found.find(isMeant);
    if (!meant) return;
    const place = found.indexOf(meant);
    // The same key would go on to the amount field.
    event.preventDefault();
    // Who pays when another has this very name, or the text is only part of a word, the user tells: the cursor goes there.
    if (named.some((row) => row !== meant && isWhole(row)) || meantPlace([meant.party], search) < 0) {
      const line = finder.current?.querySelector<HTMLElement>(`[data-index="${place}"] [data-party]`);
      // Far down it is drawn only once it is in view: the next Enter leads there.
      return line ? line.focus() : scrollTo(0, (document.documentElement.scrollHeight * place) / found.length);
    }
    searchAnew();
    open(meant);
  }

  /** What is typed on a party's line is the next name: Enter would open that party again. Backspace mends the last one. */
  function typeNextName({ key, ctrlKey, altKey, metaKey, target }: KeyboardEvent) {
    const isText = /^([\p{L}\p{N}]|Backspace)$/u.test(key) && !ctrlKey && !altKey && !metaKey;
    if (!isText || !(target as HTMLElement).matches("[data-party]")) return;
    searchAnew();
    if (key === "Backspace") finder.current?.querySelector("input")?.setSelectionRange(search.length, search.length);
  }

  return (
    <>
      <div
        ref={finder}
        className="grid grid-cols-1 gap-3"
        role="presentation"
        onKeyDownCapture={typeNextName}
        onKeyDown={stepThroughParties}
      >
        <ListTools>
          <SearchInput placeholder="Search party…" value={search} onChange={seek} onKeyDown={openFound} />
          <p className="grid justify-items-end lg:px-2">
            <span className="cap">Total due</span>
            <Money value={total} className={cn("text-md sm:text-lg", total > 0 && "neg")} />
          </p>
          <Segmented
            label="Khata view"
            className="seg-light"
            value={view}
            onChange={setView}
            options={[
              { value: "parties", label: "All parties" },
              { value: "collect", label: dotted(["Collections", collections.length]) },
            ]}
          />
        </ListTools>
        {!scope && <DuplicatePartiesBanner />}
        {view === "parties" ? (
          <PartyList rows={rows} search={sought} onOpen={open} />
        ) : (
          <CollectionList rows={collections} today={today} onOpen={open} />
        )}
      </div>
      {party && (
        <KhataDialog
          key={party.id}
          party={party}
          jewelleryDue={partyRow ? jewelleryDue(partyRow) : 0}
          isScoped={Boolean(scope)}
          mode={mode}
          onMode={setMode}
          onClose={() => setOpenId(undefined)}
        />
      )}
    </>
  );
}

/** Down and Up lead from the search through the parties and back. */
function stepThroughParties(event: KeyboardEvent<HTMLElement>) {
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
  if (!step || belongsToWord(event)) return;
  const stops = [...event.currentTarget.querySelectorAll<HTMLElement>("input, [data-party]")];
  const at = stops.indexOf(event.target as HTMLElement);
  if (at < 0) return;
  event.preventDefault();
  stops[at + step]?.focus();
}
