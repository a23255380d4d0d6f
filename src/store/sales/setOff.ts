/** A quantity of goods that went out or came back. */
export interface GoodsQty {
  /** Only the same goods are set off against one another. */
  goods: string;
  qty: number;
  /** Where several would do, those that agree in the first of these go first, then in the second, and so on. */
  likeness: readonly (string | number | undefined)[];
  /** How far the quantity may be off because it was rounded; within that it means all that is left. */
  slack?: number;
}

/** So much of what came back (`from`) belongs to one of those that went out (`to`). */
export interface SetOffShare {
  from: number;
  to: number;
  qty: number;
}

interface SetOff {
  shares: SetOffShare[];
  /** What is left of each that went out. */
  left: number[];
  /** What is left of each that came back. */
  open: number[];
}

/** Sets quantities that came back off those that went out: which belongs to which. */
export function setOff(out: readonly GoodsQty[], back: readonly GoodsQty[]): SetOff {
  const left = out.map((amount) => amount.qty);
  const open = back.map((amount) => amount.qty);
  const shares: SetOffShare[] = [];
  const rounds = back[0]?.likeness.length ?? 0;
  for (let round = 0; round <= rounds; round++)
    back.forEach(({ goods, likeness, slack = 1e-9 }, from) => {
      for (const [to, other] of out.entries()) {
        if (other.goods !== goods || other.likeness[round] !== likeness[round]) continue;
        if (!(left[to] > 1e-9 && open[from] > 1e-9)) continue;
        const isAll = Math.abs(left[to] - open[from]) <= slack;
        const qty = isAll ? left[to] : Math.min(left[to], open[from]);
        left[to] -= qty;
        open[from] = isAll ? 0 : open[from] - qty;
        shares.push({ from, to, qty });
      }
    });
  return { shares, left, open };
}
