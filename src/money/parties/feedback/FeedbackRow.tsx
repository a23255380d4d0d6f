import type { ReactNode } from "react";
import { fmtDate } from "@/base/dates";
import { urlText } from "@/base/links";
import { Badge } from "@/kit/Badge";
import { RecordRow } from "@/kit/RecordRow";
import { Stars } from "./Stars";

interface FeedbackRowProps {
  name: string;
  source: "ONLINE" | "WEBSITE" | "MANUAL";
  rating: number;
  date: string;
  note?: string;
  email?: string;
  phone?: string;
  end?: ReactNode;
}

/** What one customer said, and how to answer. */
export function FeedbackRow({ name, source, rating, date, note, email, phone, end }: FeedbackRowProps) {
  return (
    <RecordRow
      title={
        <>
          {name} <Badge tone={source === "MANUAL" ? "gray" : "green"}>{source}</Badge>
        </>
      }
      facts={
        <>
          <Stars rating={rating} /> {fmtDate(date)}
        </>
      }
      end={end}
    >
      {note && <p className="wrap-anywhere">“{note}”</p>}
      <p className="small flex flex-wrap gap-x-3 wrap-anywhere empty:hidden">
        {email && (
          <a className="link" href={`mailto:${urlText(email).replace("%40", "@")}`}>
            {email}
          </a>
        )}
        {phone && (
          <a className="link" href={`tel:${urlText(phone.replace(/\s/g, "")).replace("%2B", "+")}`}>
            {phone}
          </a>
        )}
      </p>
    </RecordRow>
  );
}
