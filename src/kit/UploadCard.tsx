import { Upload } from "lucide-react";
import type { ChangeEvent, ReactNode } from "react";
import { cn } from "@/base/classNames";
import { Card } from "./Card";

interface UploadCardProps {
  icon?: ReactNode;
  title: string;
  /** Where the file is to be had. */
  help: string;
  /** What the button says. */
  label: string;
  accept: string;
  tone?: "primary" | "ghost";
  onPick: (file: File) => void;
  /** Notes on the file that was picked. */
  children?: ReactNode;
}

/** Asks for a file from elsewhere: the bank's, the tax portal's. */
export function UploadCard({ icon, title, help, label, accept, tone, onPick, children }: UploadCardProps) {
  function pick({ target }: ChangeEvent<HTMLInputElement>) {
    const file = target.files?.[0];
    // So that the same file can be picked again.
    target.value = "";
    if (file) onPick(file);
  }

  return (
    <Card as="section" className="flex flex-wrap items-center gap-3">
      {icon}
      <div className="min-w-0 flex-[1_1_14rem]">
        <h2 className="cap">{title}</h2>
        <p className="small">{help}</p>
      </div>
      <label className={cn("btn max-sm:w-full", tone === "ghost" && "btn-ghost")}>
        <Upload />
        {label}
        <input type="file" className="sr" accept={accept} onChange={pick} />
      </label>
      <div className="w-full wrap-anywhere empty:hidden">{children}</div>
    </Card>
  );
}
