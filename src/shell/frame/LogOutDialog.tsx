import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";

/** Asks before the business is locked. */
export function LogOutDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const t = useT();
  const lock = useBiz((state) => state.lock);
  return (
    <ConfirmDialog
      open={open}
      onClose={onClose}
      onConfirm={() => {
        onClose();
        lock();
      }}
      title={t("mo_logout_confirm")}
      confirmLabel={t("mo_logout")}
      cancelLabel={t("cancel")}
    />
  );
}
