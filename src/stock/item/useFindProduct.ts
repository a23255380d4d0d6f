import { useEffect, useRef, useState } from "react";
import type { CatalogueHit } from "@/store/stock/catalogue";
import { lookupBarcode, searchProducts } from "@/store/stock/findProducts";

const PAUSE_MS = 300;
const SHOWN = 8;

/** Whether a text is the number under a barcode. */
export const isBarcode = (text: string) => /^\d{8,}$/.test(text);

interface Found {
  /** What was typed for it; nothing for a scanned code. */
  typed: string;
  hits: readonly CatalogueHit[];
  note: string;
}

/** Looks a product up in the public catalogues while its name is typed, or once its code was scanned. */
export function useFindProduct(scannedNote: string) {
  const [text, setText] = useState("");
  const [isLooking, setIsLooking] = useState(false);
  const [found, setFound] = useState<Found | null>(null);
  // Answers come back in any order: only that to the latest question counts.
  const question = useRef(0);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  async function ask(
    look: () => Promise<readonly CatalogueHit[]>,
    typed: string,
    notes: Record<"some" | "none", string>,
  ) {
    const mine = ++question.current;
    setIsLooking(true);
    const hits = await look();
    if (mine !== question.current) return;
    setIsLooking(false);
    setFound({ typed, hits, note: hits.length > 0 ? notes.some : notes.none });
  }

  const forget = () => {
    clearTimeout(timer.current);
    question.current++;
    setIsLooking(false);
  };

  const shown = found?.typed === text.trim() ? found : null;
  return {
    text,
    isLooking: isLooking && !shown,
    found: shown,
    type(next: string) {
      setText(next);
      const typed = next.trim();
      if (typed === text.trim()) return;
      forget();
      if (typed.length < 2) return;
      const look = async () => {
        if (!isBarcode(typed)) return searchProducts(typed, SHOWN);
        const hit = await lookupBarcode(typed);
        return hit ? [hit] : [];
      };
      timer.current = setTimeout(() => void ask(look, typed, TYPED), PAUSE_MS);
    },
    scan(code: string) {
      forget();
      // What was typed before would hide what the code has found.
      setText("");
      setFound(null);
      const look = async () => {
        const hit = await lookupBarcode(code);
        return hit ? [hit] : [];
      };
      void ask(look, "", { some: scannedNote, none: SCANNED_NONE });
    },
    clear() {
      forget();
      setText("");
      setFound(null);
    },
  };
}

const TYPED = {
  some: "",
  none: "No match, or no connection just now — type the name below and add it yourself.",
};
const SCANNED_NONE = "Scanned, but the catalogue has nothing on this code — type the name below.";
