import { Pencil, Trash2 } from "lucide-react";
import { type SyntheticEvent, useState } from "react";
import { counted } from "@/base/counted";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { fieldCls, FormField } from "@/kit/Field";
import { Modal } from "@/kit/Modal";
import { Select } from "@/kit/Select";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useT } from "@/language/useT";
import type { Godown } from "@/store/records/stock";
import { stockIn } from "@/store/stock/inventory";
import { useBiz } from "@/store/useBiz";
import { godownList, godownOptions } from "./godownList";

/** The dialog in which a business names the places where its stock lies. */
export function GodownManager({ open, onClose }: { open: boolean; onClose: () => void }) {
  return (
    <Modal open={open} onClose={onClose} title="Godowns">
      <Godowns />
    </Modal>
  );
}

function Godowns() {
  const godowns = useBiz((state) => state.godowns);
  const counterId = useBiz((state) => state.business.counterGodownId) ?? "";
  const setBusiness = useBiz((state) => state.setBusiness);
  // The counts follow the goods.
  useBiz((state) => state.products);
  const [renamed, setRenamed] = useState("");
  const [leaving, setLeaving] = useState<Godown | null>(null);
  const places = godownList(godowns);

  const chooseCounter = (id: string) => {
    setBusiness({ counterGodownId: id || undefined });
    toast(`Counter now sells from ${places.find((place) => place.id === id)?.name}`);
  };

  return (
    <div className="grid grid-cols-1 gap-4">
      <p className="text-sm text-ink-2">
        Keep stock in more than one place. Purchases choose where goods go in, invoices choose where they leave from,
        and you can move stock between godowns from any item.
      </p>
      <ul className="rows border-y">
        {places.map((place) => (
          <li key={place.id} className="flex min-h-(--row) items-center gap-1 py-1">
            {renamed && renamed === place.id ? (
              <RenameForm godown={place} onDone={() => setRenamed("")} />
            ) : (
              <>
                <div className="min-w-0 flex-1">
                  <b className="cut block font-semibold">{place.name}</b>
                  <span className="small">
                    {counted(goodsIn(place.id), "item")} in stock
                    {place.id === counterId && godowns.length > 0 && " · counter sells from here"}
                  </span>
                </div>
                {place.id && (
                  <>
                    <Btn tone="icon" aria-label={`Rename ${place.name}`} onClick={() => setRenamed(place.id)}>
                      <Pencil className="i-s" />
                    </Btn>
                    <Btn tone="icon" aria-label={`Delete ${place.name}`} onClick={() => setLeaving(place)}>
                      <Trash2 className="i-s" />
                    </Btn>
                  </>
                )}
              </>
            )}
          </li>
        ))}
      </ul>
      {godowns.length > 0 && (
        <FormField
          label="Counter sells from"
          hint="Sales from the counter (POS) take stock from here. Invoices choose their own."
        >
          <Select value={counterId} onChange={chooseCounter} options={godownOptions(godowns)} />
        </FormField>
      )}
      <AddForm godowns={godowns} />
      <DeleteQuestion godown={leaving} onClose={() => setLeaving(null)} />
    </div>
  );
}

const isTaken = (name: string, godowns: readonly Godown[]) =>
  godownList(godowns).some((godown) => godown.name.toLowerCase() === name.trim().toLowerCase());

function AddForm({ godowns }: { godowns: readonly Godown[] }) {
  const t = useT();
  const saveGodown = useBiz((state) => state.saveGodown);
  const [typed, setTyped] = useState("");
  const name = typed.trim();

  const add = (event: SyntheticEvent) => {
    event.preventDefault();
    if (!name) return;
    if (isTaken(name, godowns)) return toast(`${name} already exists`, "err");
    saveGodown(name);
    setTyped("");
    toast(`Godown ${name} added`);
  };

  return (
    <form className="flex gap-2" onSubmit={add}>
      <Unsaved draft={{ typed }} question="Discard this godown?" />
      <input
        className={fieldCls}
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
        placeholder="New godown, e.g. Sector 5 warehouse"
        aria-label="New godown name"
        data-autofocus
      />
      <Btn type="submit" disabled={!name}>
        {t("add")}
      </Btn>
    </form>
  );
}

function RenameForm({ godown, onDone }: { godown: Godown; onDone: () => void }) {
  const t = useT();
  const saveGodown = useBiz((state) => state.saveGodown);
  const others = useBiz((state) => state.godowns).filter(({ id }) => id !== godown.id);
  const [name, setName] = useState(godown.name);
  const save = (event: SyntheticEvent) => {
    event.preventDefault();
    if (isTaken(name, others)) return toast(`${name.trim()} already exists`, "err");
    saveGodown(name, godown.id);
    onDone();
  };
  return (
    <form className="flex flex-1 gap-2" onSubmit={save}>
      <Unsaved draft={{ name }} question="Discard your changes?" />
      <input
        // The user has just asked to type here.
        // eslint-disable-next-line jsx-a11y/no-autofocus
        autoFocus
        className={fieldCls}
        value={name}
        onChange={(event) => setName(event.target.value)}
        aria-label="Godown name"
      />
      <Btn type="submit" tone="ghost">
        {t("save")}
      </Btn>
    </form>
  );
}

function DeleteQuestion({ godown, onClose }: { godown: Godown | null; onClose: () => void }) {
  const t = useT();
  const deleteGodown = useBiz((state) => state.deleteGodown);
  if (!godown) return null;
  const { id, name } = godown;
  const held = goodsIn(id);

  const confirm = () => {
    if (deleteGodown(id)) toast(`Godown ${name} deleted`);
    else toast(`${name} still has stock. Move it to another godown first.`, "err");
    onClose();
  };
  return (
    <ConfirmDialog
      open
      danger
      title={`Delete godown ${name}?`}
      body={
        held > 0
          ? `${held} items still have stock here. Move them first, then delete.`
          : "Old bills keep their history."
      }
      confirmLabel={t("delete")}
      onConfirm={confirm}
      onClose={onClose}
    />
  );
}

/** How many items a godown has goods of. */
const goodsIn = (godownId: string) =>
  useBiz.books.goodsIn(godownId).filter((item) => stockIn(item, godownId) > 0).length;
