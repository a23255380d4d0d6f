import { Delete } from "lucide-react";
import { useEffect, useEffectEvent, useState } from "react";
import { useT } from "@/language/useT";
import type { PadKey } from "./pad";
import { useKeyboard } from "./useKeyboard";

const KEYS: readonly PadKey[] = [
  ...(["7", "8", "9", "back"] as const),
  ...(["4", "5", "6", "clear"] as const),
  ...(["1", "2", "3", "add"] as const),
  ...(["00", "0", ".", "action"] as const),
];

const HOLD_MS = 400;
const REPEAT_MS = 70;

interface CalcKeypadProps {
  onKey: (key: PadKey) => void;
  addLabel: string;
  actionLabel: string;
  actionDisabled: boolean;
}

/** Sixteen keys for the thumb, which the keyboard presses too. */
export function CalcKeypad({ onKey, addLabel, actionLabel, actionDisabled }: CalcKeypadProps) {
  useKeyboard(onKey);
  const words: Partial<Record<PadKey, string>> = { clear: "Clear", add: addLabel, action: actionLabel };
  return (
    <fieldset className="calc-keys" aria-label="Keypad">
      {KEYS.map((key) =>
        key === "back" ? (
          <BackKey key={key} onBack={() => onKey(key)} />
        ) : (
          <button
            key={key}
            type="button"
            className={key === "add" ? "calc-word calc-add" : words[key] && "calc-word"}
            disabled={key === "action" && actionDisabled}
            onClick={() => onKey(key)}
          >
            {words[key] ?? key}
          </button>
        ),
      )}
    </fieldset>
  );
}

/** Deletes one sign at once, and goes on deleting while it is held. */
function BackKey({ onBack }: { onBack: () => void }) {
  const t = useT();
  const [isHeld, setHeld] = useState(false);
  const repeat = useEffectEvent(onBack);
  useEffect(() => {
    if (!isHeld) return;
    let repeating: ReturnType<typeof setInterval> | undefined;
    const waiting = setTimeout(() => (repeating = setInterval(() => repeat(), REPEAT_MS)), HOLD_MS);
    return () => {
      clearTimeout(waiting);
      clearInterval(repeating);
    };
  }, [isHeld]);

  const release = () => setHeld(false);
  return (
    <button
      type="button"
      className="calc-word"
      aria-label={t("kp_backspace")}
      onPointerDown={({ currentTarget, pointerId }) => {
        // The browser keeps a finger tied to what it touched first, and would not tell when it slides off.
        if (currentTarget.hasPointerCapture(pointerId)) currentTarget.releasePointerCapture(pointerId);
        onBack();
        setHeld(true);
      }}
      onPointerUp={release}
      onPointerLeave={release}
      onPointerCancel={release}
      // The space bar and screen readers click without a pointer.
      onClick={({ detail }) => detail === 0 && onBack()}
      onContextMenu={(event) => event.preventDefault()}
    >
      <Delete />
    </button>
  );
}
