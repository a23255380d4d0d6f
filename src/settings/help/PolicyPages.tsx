import { ChevronLeft } from "lucide-react";
import { Link } from "react-router";
import { Card } from "@/kit/Card";
import { PageHead } from "@/kit/PageHead";
import type { TextKey } from "@/language/texts";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { dataPoints, type Points, privacyPoints, termsPoints } from "./policies";

/** The page /privacy. */
export const PrivacyPage = () => <PolicyPage title="lg_privacy" sub="lg_updated" points={privacyPoints} />;
/** The page /terms. */
export const TermsPage = () => <PolicyPage title="lg_terms" sub="lg_updated" points={termsPoints} />;
/** The page /data-policy. */
export const DataPolicyPage = () => <PolicyPage title="lg_data" sub="lg_data_sub" points={dataPoints} />;

function PolicyPage({ title, sub, points }: { title: TextKey; sub: TextKey; points: Points }) {
  const t = useT();
  const isOwner = useBiz((state) => state.session?.kind === "owner");
  return (
    <div className="mx-auto grid w-full max-w-3xl gap-4">
      <div className="grid justify-items-start gap-2">
        {/* Staff have no settings, nor has anybody before signing in. */}
        <Link className="btn btn-quiet -ms-2" to={isOwner ? "/settings" : "/"}>
          <ChevronLeft />
          {isOwner ? t("lg_back") : "Back to home"}
        </Link>
        <PageHead title={t(title)} sub={t(sub)} />
      </div>
      <Card pad="lg" className="grid gap-4 leading-relaxed">
        {points(t).map(([heading, text], at) => (
          <p key={heading}>
            <b>
              {at + 1}. {heading}
            </b>{" "}
            {text}
          </p>
        ))}
      </Card>
    </div>
  );
}
