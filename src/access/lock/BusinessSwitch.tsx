/*
 * Shows which business the PIN is meant for, and lets another be picked when the device holds two
 * or more. The list and the active id come from the store, and a choice goes back there through
 * `selectLockBusiness`; only whether the dialog is open is kept here.
 */
import { Check, ChevronDown, Store } from "lucide-react";
import { useState } from "react";
import { Modal } from "@/kit/Modal";
import { Row } from "@/kit/Row";
import { useBiz } from "@/store/useBiz";

/** The business that the PIN will open. With several on the device, it can be changed. */
export function BusinessSwitch({ onChosen }: { onChosen: () => void }) {
  const businesses = useBiz((state) => state.businesses);
  const activeBizId = useBiz((state) => state.activeBizId);
  const selectLockBusiness = useBiz((state) => state.selectLockBusiness);
  const [isOpen, setOpen] = useState(false);
  // Falls back to the first business when no id matches. With an empty list it is undefined, and
  // the name below becomes "My Business".
  const active = businesses.find((business) => business.id === activeBizId) ?? businesses[0];
  const name = active?.name || "My Business";

  // Must stay below the hooks, which React needs in the same order on each render, even when the
  // number of businesses changes.
  if (businesses.length < 2)
    return (
      <span className="chip">
        <Store />
        <span className="cut">{name}</span>
      </span>
    );
  return (
    <>
      <button
        type="button"
        className="chip"
        title="Switch target business"
        aria-haspopup="dialog"
        onClick={() => setOpen(true)}
      >
        <Store />
        <span className="cut">{name}</span>
        <ChevronDown />
      </button>
      <Modal open={isOpen} onClose={() => setOpen(false)} title="Switch Business">
        <p className="muted">Select business to unlock</p>
        <ul className="rows mt-2 -mx-(--card-pad)">
          {businesses.map((business) => (
            <li key={business.id}>
              <Row
                as="button"
                start={<Store />}
                title={business.name || "My Business"}
                end={business === active && <Check className="text-accent" />}
                aria-current={business === active}
                onClick={() => {
                  // The choice is made before `onChosen` is told, so the caller reacts to the new
                  // business and not to the former one. Picking the active one again takes the
                  // same path.
                  selectLockBusiness(business.id);
                  onChosen();
                  setOpen(false);
                }}
              />
            </li>
          ))}
        </ul>
      </Modal>
    </>
  );
}
