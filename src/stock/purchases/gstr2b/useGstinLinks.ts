import { useMemo } from "react";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import { useBiz } from "@/store/useBiz";
import { gstinOf } from "./bookDocs";

/** Gives a filed GSTIN that nobody has to a supplier who has none. */
export function useGstinLinks() {
  const suppliers = useBiz((state) => state.suppliers);
  const { book } = useBooking();
  const { known, options } = useMemo(() => {
    const without = suppliers.filter((supplier) => !gstinOf(supplier));
    return {
      known: new Set(suppliers.map(gstinOf)),
      options: [
        { value: "", label: "Is this one of your suppliers? Link…" },
        ...without.map(({ id, name }) => ({ value: id, label: name })),
      ],
    };
  }, [suppliers]);

  return {
    options,
    canLink: (gstin: string) => gstin !== "" && !known.has(gstin) && options.length > 1,
    link: (gstin: string, supplierId: string) =>
      book({
        write() {
          useBiz.getState().updateSupplier(supplierId, { gstin });
          return suppliers.find(({ id }) => id === supplierId);
        },
        stored: ({ name }) => toast(`GSTIN saved on ${name}. Matching again.`),
      }),
  };
}

export type GstinLinks = ReturnType<typeof useGstinLinks>;
