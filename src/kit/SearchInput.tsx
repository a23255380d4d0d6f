import { Search, X } from "lucide-react";
import { type ComponentProps, useRef } from "react";
import { cn } from "@/base/classNames";
import { useT } from "@/language/useT";
import { Btn } from "./Btn";
import { fieldCls } from "./Field";

interface SearchInputProps extends Omit<ComponentProps<"input">, "value" | "onChange"> {
  value: string;
  onChange: (text: string) => void;
}

/** A search box with a button that empties it. */
export function SearchInput({ value, onChange, placeholder = "Search…", className, ...rest }: SearchInputProps) {
  const t = useT();
  const input = useRef<HTMLInputElement>(null);
  const clear = () => {
    onChange("");
    input.current?.focus();
  };

  return (
    <div className={cn("search", className)}>
      <Search />
      <input
        ref={input}
        className={fieldCls}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        placeholder={placeholder}
        aria-label={placeholder}
        {...rest}
      />
      {value !== "" && (
        <Btn tone="icon" aria-label={t("ds_clear")} onClick={clear}>
          <X className="i-s" />
        </Btn>
      )}
    </div>
  );
}
