import { Circle, CircleCheck, MapPin } from "lucide-react";
import { useId } from "react";
import { cn } from "@/base/classNames";
import { inOneLine } from "@/base/dotted";
import { mailto, NEW_WINDOW, websiteLink } from "@/base/links";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import { type FoundPlace, hasDistance, mapLink } from "./places";

interface PlaceRowProps {
  place: FoundPlace;
  isSelected: boolean;
  onToggle: () => void;
}

/** A business on the map, and every way to reach it. */
export function PlaceRow({ place, isSelected, onToggle }: PlaceRowProps) {
  const t = useT();
  const nameId = useId();
  const { name, category, address, hours, phone, website, email } = place;
  return (
    <article
      className={cn("flex gap-1 rounded-lg p-2 pe-4", isSelected && "outline-2 -outline-offset-4 outline-accent")}
    >
      <Btn
        tone="icon"
        className="flex-none rounded-full"
        aria-label="Select lead"
        aria-describedby={nameId}
        aria-pressed={isSelected}
        onClick={onToggle}
      >
        {isSelected ? <CircleCheck className="text-accent" /> : <Circle />}
      </Btn>
      <div className="grid min-w-0 gap-0.5 pt-2 wrap-anywhere">
        <h2 id={nameId} className="text-base">
          {name} {hasDistance(place) && <Badge>{place.dist} km</Badge>}
        </h2>
        <p className="small">{inOneLine(category, address) || "Address not found"}</p>
        {hours && <p className="small">Hours: {hours}</p>}
        <p className="flex flex-wrap gap-x-4 text-sm *:py-1">
          {phone && (
            <a className="link" href={`tel:${phone.replace(/\s/g, "")}`}>
              {phone}
            </a>
          )}
          {website && (
            <a className="link" href={websiteLink(website).href} {...NEW_WINDOW}>
              Website ↗
            </a>
          )}
          {email && (
            <a className="link" href={mailto(email, "", "")}>
              {email}
            </a>
          )}
          {place.lat !== 0 && (
            <a className="link inline-flex items-center gap-1" href={mapLink(place)} {...NEW_WINDOW}>
              <MapPin className="i-s" /> Map
            </a>
          )}
          {!phone && !website && (
            <a className="link" href={mapLink(place)} {...NEW_WINDOW}>
              {t("lf_no_details")}
            </a>
          )}
        </p>
      </div>
    </article>
  );
}
