interface StackedBarProps {
  /** The colour is a token: "var(--chart-1)". */
  parts: readonly { value: number; color: string }[];
  total: number;
}

/** Shares of a whole, side by side in one thin bar. It only draws figures that stand beside it in words. */
export function StackedBar({ parts, total }: StackedBarProps) {
  // Other figures make new pieces, which grow in; any other drawing of the page leaves them alone.
  const figures = [total, ...parts.map((part) => part.value)].join();
  return (
    <span key={figures} className="stacked" aria-hidden="true">
      {parts
        .filter((part) => part.value > 0)
        .map(({ value, color }, at) => (
          <i
            key={color}
            style={{ width: `${(value / (total || 1)) * 100}%`, background: color, animationDelay: `${at * 60}ms` }}
          />
        ))}
    </span>
  );
}
