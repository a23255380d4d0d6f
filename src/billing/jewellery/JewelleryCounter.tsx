/*
 * Shows a page fed by the jewellery sales in the store, with a single `open` state deciding which
 * dialog lies over it. A row in the list hands up the id of its bill, the page looks the sale up
 * again on each render, and the detail view can pass it on to the editor. The editor reports a
 * stored bill together with an intent, which may start printing or sharing. Filter and search live
 * inside the list, which stays mounted under the dialogs and so keeps them.
 */
import { Gem, Plus } from "lucide-react";
import { type ReactNode, useMemo, useState } from "react";
import { dotted } from "@/base/dotted";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Chip, ChipStrip } from "@/kit/Chip";
import { Empty } from "@/kit/Empty";
import { Money } from "@/kit/Money";
import { WarnNote } from "@/kit/Note";
import { PageHead } from "@/kit/PageHead";
import { ListTools, PageList } from "@/kit/PageList";
import { PartyName } from "@/kit/PartyName";
import { SearchInput } from "@/kit/SearchInput";
import { Figures, Stat } from "@/kit/Stat";
import { useToday } from "@/kit/useToday";
import { useT } from "@/language/useT";
import { PermittedLink } from "@/navigation/PermittedLink";
import { useShortcut } from "@/navigation/useShortcut";
import { configOf } from "@/store/jewellery/config";
import { billNumber } from "@/store/jewellery/lines";
import { deriveSaleTotals } from "@/store/jewellery/totals";
import type { JewellerySale } from "@/store/records/jewellery";
import { useBiz } from "@/store/useBiz";
import { statusTone } from "../shared/jewelleryStatus";
import { gstinMissing } from "../shared/taxSplit";
import { billsShown, billTime, dayStats, STATUS_FILTERS, type StatusFilter } from "./billList";
import { JewelleryBillEditor } from "./editor/JewelleryBillEditor";
import { printJewelleryBill, shareJewelleryBill } from "./jewelleryPapers";
import { JewellerySaleDetail } from "./JewellerySaleDetail";
import { RateBoardDialog } from "./RateBoardDialog";

/**
 * The detail view holds just an id, so it follows changes of the sale in the store. The editor
 * holds the sale as it was when Edit was pressed; without one it starts a new bill.
 */
type Open = { dialog: "rates" } | { dialog: "detail"; id: string } | { dialog: "editor"; sale?: JewellerySale };

/** The counter of a jeweller: the day's figures, the rates, and all bills. */
export function JewelleryCounter() {
  const t = useT();
  const sales = useBiz((state) => state.jewellerySales);
  const name = useBiz((state) => state.business.name);
  const config = useBiz((state) => configOf(state.business.jewellery));
  // Reduced to a yes or no, so the page is drawn again when the answer flips and not for each
  // change of the business.
  const hasNoGstin = useBiz((state) => Boolean(gstinMissing(state.business)));
  const [open, setOpen] = useState<Open | null>(null);
  // The id of the bill being shared, or an empty string when none is.
  const [sharingId, setSharingId] = useState("");
  const close = () => setOpen(null);
  const openRates = () => setOpen({ dialog: "rates" });
  // The last argument is true only while no dialog is up. A new sale started over an open editor
  // would replace `open`, and with it the sale being edited.
  useShortcut("sale.new", () => setOpen({ dialog: "editor" }), !open);
  // Gives no sale when another dialog is open or the id is no longer in the list; the detail view
  // is then not drawn.
  const detail = open?.dialog === "detail" && sales.find(({ id }) => id === open.id);

  const share = async (sale: JewellerySale) => {
    setSharingId(sale.id);
    await shareJewelleryBill(sale);
    // Clears the mark only if it still belongs to this bill. When A is shared and then B before A
    // is done, the mark reads B by the time A finishes, and it has to stay until B is through.
    setSharingId((id) => (id === sale.id ? "" : id));
  };
  // A function, since the button appears twice: in its normal tone in the page head, and as a
  // ghost where the list is empty.
  const newSale = (tone?: "ghost") => (
    <Btn tone={tone} onClick={() => setOpen({ dialog: "editor" })}>
      <Plus />
      {t("new_sale")}
    </Btn>
  );

  // The two warnings are independent and can show together. The one about rates appears both when
  // the config has no list of rates and when that list is empty. At most one dialog is drawn,
  // because `open` holds one value at a time.
  return (
    <>
      <PageHead
        title="Jewellery Counter"
        sub={name && `${name} · live metal rates`}
        action={
          <>
            <Btn tone="ghost" onClick={openRates}>
              Rates
            </Btn>
            {newSale()}
          </>
        }
      />
      <DayFigures sales={sales} />
      {hasNoGstin && (
        <WarnNote>
          Bills with GST need your GSTIN by law. Add it in Settings, or say there that you are not registered.{" "}
          <PermittedLink className="link -my-2.5 py-2.5" to="/settings/business#gstin">
            Open Settings
          </PermittedLink>
        </WarnNote>
      )}
      {!config.rates?.length && (
        <WarnNote>
          Rate board empty hai — pehle aaj ka gold/silver rate set karo taaki naya item auto-price ho.{" "}
          <button type="button" className="link -my-2.5 py-2.5" onClick={openRates}>
            Set rates
          </button>
        </WarnNote>
      )}
      <Bills sales={sales} newSale={newSale("ghost")} onOpen={(id) => setOpen({ dialog: "detail", id })} />

      {open?.dialog === "rates" && <RateBoardDialog config={config} onClose={close} />}
      {open?.dialog === "editor" && (
        <JewelleryBillEditor
          editing={open.sale}
          config={config}
          onClose={close}
          onStored={(sale, intent) => {
            // Runs once the editor hands over the stored sale, so the paper shows what was saved.
            // An intent other than these two needs nothing more here.
            if (intent === "print") printJewelleryBill(sale);
            // Goes through share() so that the bill is marked as being shared, also if its detail
            // view is opened meanwhile. Nothing waits for the result.
            if (intent === "share") void share(sale);
          }}
        />
      )}
      {detail && (
        <JewellerySaleDetail
          sale={detail}
          isSharing={sharingId === detail.id}
          onEdit={() => setOpen({ dialog: "editor", sale: detail })}
          onShare={() => void share(detail)}
          onClose={close}
        />
      )}
    </>
  );
}

function DayFigures({ sales }: { sales: readonly JewellerySale[] }) {
  const today = useToday();
  // Today's date is among the dependencies, so the figures are worked out again when the day
  // changes even if no sale does.
  const { bills, billed, weight, due } = useMemo(() => dayStats(sales, today), [sales, today]);
  return (
    <Figures>
      <Stat label="Bills today" value={String(bills)} />
      <Stat label="Today's sales" value={inr(billed)} tone="green" />
      <Stat label="Gold sold today" value={`${weight} g`} />
      <Stat label="Outstanding due" value={inr(due)} tone={due > 0 ? "red" : "ink"} />
    </Figures>
  );
}

/**
 * `newSale` is a finished button, passed down so that the empty list can offer it without knowing
 * about dialogs. `onOpen` gets the id of a bill, not the sale.
 */
interface BillsProps {
  sales: readonly JewellerySale[];
  newSale: ReactNode;
  onOpen: (id: string) => void;
}

function Bills({ sales, newSale, onOpen }: BillsProps) {
  const [status, setStatus] = useState<StatusFilter>("all");
  const [search, setSearch] = useState("");
  // Opening or closing a dialog draws the page again; the list is filtered anew only when the
  // sales, the chosen status or the search text change.
  const shown = useMemo(() => billsShown(sales, status, search), [sales, status, search]);
  const empty = (
    <Empty
      icon={<Gem />}
      title="No jewellery sales yet"
      sub="Add today's metal rate and record your first bill."
      action={newSale}
    />
  );
  // The chips work like radio buttons: one status is held at a time, and pressing another replaces
  // it. Status and search text narrow the list together.
  return (
    <>
      <ListTools>
        <ChipStrip className="mx-0 px-0 max-sm:w-full">
          {STATUS_FILTERS.map(({ value, label }) => (
            <Chip key={value} active={value === status} onClick={() => setStatus(value)}>
              {label}
            </Chip>
          ))}
        </ChipStrip>
        <SearchInput value={search} onChange={setSearch} placeholder="Search customer or invoice…" />
      </ListTools>
      <PageList items={shown} keyOf={({ id }) => id} label="Jewellery bills" empty={empty} rowHeights={[75, 57]}>
        {(sale) => <BillRow sale={sale} onOpen={onOpen} />}
      </PageList>
    </>
  );
}

function BillRow({ sale, onOpen }: { sale: JewellerySale; onOpen: (id: string) => void }) {
  // Weight, total and due are worked out from the sale on each draw, so the row follows an edit of
  // the bill.
  const { netWt, invoiceTotal, due } = deriveSaleTotals(sale);
  // The due is shown only above zero and never on a cancelled bill. With a total of 50,000 and
  // 12,000 unpaid the row reads “Due” under the total; once cancelled, the same bill shows its
  // total alone.
  return (
    <button type="button" className="row" onClick={() => onOpen(sale.id)}>
      <span className="grow">
        <span className="flex items-center gap-2">
          <b className="cut">
            <PartyName of={sale}>{sale.customer}</PartyName>
          </b>
          <Badge tone={statusTone(sale.status)}>{sale.status}</Badge>
        </span>
        <span className="small block">{dotted([billTime(sale), billNumber(sale), `${netWt} g`])}</span>
      </span>
      <span className="end">
        <Money value={invoiceTotal} />
        {due > 0 && sale.status !== "cancelled" && <span className="small neg block">Due {inr(due)}</span>}
      </span>
    </button>
  );
}
