import { Truck } from "lucide-react";
import { idOf } from "@/base/lists";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { PageList } from "@/kit/PageList";
import { Row } from "@/kit/Row";
import { useBiz } from "@/store/useBiz";

interface SupplierListProps {
  /** What each is owed, by id; absent for who may not see it. */
  balances?: ReadonlyMap<string, number>;
  onOpen: (supplierId: string) => void;
  onNew: () => void;
}

/** All suppliers, the newest first. A row opens the khata. */
export function SupplierList({ balances, onOpen, onNew }: SupplierListProps) {
  const suppliers = useBiz((state) => state.suppliers);
  const noSuppliers = (
    <Empty
      icon={<Truck />}
      title="No suppliers yet"
      sub="A supplier is added the first time you enter their bill."
      action={
        <Btn tone="ghost" onClick={onNew}>
          Purchase bill
        </Btn>
      }
    />
  );
  return (
    <PageList items={suppliers} keyOf={idOf} label="Suppliers" empty={noSuppliers}>
      {({ id, name, phone }) => (
        <Row
          as="button"
          start={<Truck className="muted" />}
          title={name}
          sub={phone || "No phone"}
          end={<Owed balance={balances?.get(id)} />}
          onClick={() => onOpen(id)}
        />
      )}
    </PageList>
  );
}

function Owed({ balance }: { balance?: number }) {
  if (balance === undefined) return <span className="muted">—</span>;
  if (balance <= 0) return <b className="pos">Settled</b>;
  return (
    <b className="money neg">
      <span className="max-sm:block max-sm:text-xs">To pay </span>
      {inr(balance)}
    </b>
  );
}
