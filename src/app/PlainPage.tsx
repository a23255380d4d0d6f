import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import { navItems } from "@/navigation/navItems";
import { useBiz } from "@/store/useBiz";
import { Link } from "react-router";
import { type Route, ROUTES } from "./routes";

/** Goes away with the last plain page, so it has no place in the dictionary. */
const STILL_TO_COME: Readonly<Record<string, string>> = {
  en: "This page is still to come.",
  hi: "यह पेज अभी बन रहा है।",
  bn: "এই পেজটি এখনও তৈরি হচ্ছে।",
  mr: "हे पेज अजून तयार होत आहे.",
};

const MOST_LINKS = 2;

/** The page of a route whose screen is not built yet: says so, and leads to what is ready for this person. */
export function PlainPage({ path, title }: Pick<Route, "path" | "title">) {
  const t = useT();
  const lang = useBiz((state) => state.lang);
  const business = useBiz((state) => state.business);
  const session = useBiz((state) => state.session);
  const { all } = navItems(business, session, t);
  const here = all.find(({ href }) => href === path);
  const isBuilt = (href: string) => ROUTES.some((route) => route.path === href && route.screen);
  // The policies can be read before anybody has opened a business; from there the way leads to the door.
  const ready = all.filter(({ href }) => (session ? isBuilt(href) : href === "/"));

  return (
    <>
      <PageHead title={here?.label ?? title} />
      <Empty
        icon={here && <here.icon />}
        title={STILL_TO_COME[lang] ?? STILL_TO_COME.en}
        action={
          <div className="actions">
            {ready.slice(0, MOST_LINKS).map(({ href, label, icon: Icon }) => (
              <Link key={href} className="btn btn-ghost" to={href}>
                <Icon />
                {label}
              </Link>
            ))}
          </div>
        }
      />
    </>
  );
}
