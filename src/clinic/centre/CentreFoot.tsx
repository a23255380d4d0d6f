import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { useBiz } from "@/store/useBiz";
import { useDemoClinic } from "../parts/useDemoClinic";

/** The last line of the command centre: the samples anew, or another business. */
export function CentreFoot({ children }: { children: string }) {
  const setPickBiz = useBiz((state) => state.setPickBiz);
  const isStaff = useBiz((state) => state.session?.kind === "staff");
  const demo = useDemoClinic();
  const [isAsking, setAsking] = useState(false);

  return (
    <footer className="flex flex-wrap items-center gap-2 border-t pt-3">
      <p className="small me-auto wrap-anywhere">{children}</p>
      {!isStaff && (
        <Btn tone="quiet" disabled={demo.busy} onClick={() => setAsking(true)}>
          {demo.busy ? "Reloading..." : "Reload Sample Records"}
        </Btn>
      )}
      <Btn tone="quiet" onClick={() => setPickBiz(true)}>
        Switch Practice
      </Btn>
      <ConfirmDialog
        open={isAsking}
        danger
        title="Reload Sample Records"
        body="Replace all patients, prescriptions and other clinic records with sample data? Export a backup first if you need it."
        confirmLabel="Replace"
        onClose={() => setAsking(false)}
        onConfirm={() => {
          setAsking(false);
          demo.load();
        }}
      />
    </footer>
  );
}
