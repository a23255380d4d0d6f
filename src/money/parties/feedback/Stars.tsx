import { Star } from "lucide-react";
import { Btn } from "@/kit/Btn";

const RATINGS = [1, 2, 3, 4, 5];

const OneStar = ({ isFilled }: { isFilled: boolean }) => (
  <Star className={isFilled ? "fill-current text-(--warn)" : undefined} />
);

/** A rating out of five. */
export function Stars({ rating }: { rating: number }) {
  return (
    <span className="me-1 inline-flex align-middle [&>svg]:size-4">
      <span className="sr-only">{rating} stars</span>
      {RATINGS.map((each) => (
        <OneStar key={each} isFilled={each <= rating} />
      ))}
    </span>
  );
}

/** Five stars, of which one is pressed. */
export function StarChoice({ rating, onChange }: { rating: number; onChange: (rating: number) => void }) {
  return (
    <fieldset className="field span-all">
      <legend className="cap">Rating</legend>
      <div className="flex">
        {RATINGS.map((each) => (
          <Btn
            key={each}
            tone="icon"
            aria-label={`${each} stars`}
            aria-pressed={each === rating}
            onClick={() => onChange(each)}
          >
            <OneStar isFilled={each <= rating} />
          </Btn>
        ))}
      </div>
    </fieldset>
  );
}
