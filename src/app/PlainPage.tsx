import { APP_NAME } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import { navItems } from "@/shell/navigation/navItems";
import { useBiz } from "@/store/useBiz";
import { Link, useRouteError } from "react-router";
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

/** The page for a path that does not exist. */
export function NotFoundPage() {
  return (
    <>
      <PageHead title="This page does not exist" />
      <p>
        <Link className="link" to="/">
          Go to the first page
        </Link>
      </p>
    </>
  );
}

/** The code of a page did not arrive. */
export class PageNotLoaded extends Error {}

/** Shown in place of a page whose code could not be loaded. A page that crashes is left to the frame. */
export function FailedPage() {
  const error = useRouteError();
  if (!(error instanceof PageNotLoaded)) throw error;
  return (
    <TryAgain
      title="This page could not be opened"
      sub="Check your connection and try again. Your saved work is safe on this device."
    />
  );
}

/** Shown when there is no frame to say what failed: a gate whose code did not arrive, or the frame itself. */
export function FailedProgram() {
  return (
    <main className="page">
      <TryAgain title={`${APP_NAME} could not go on`} sub="Your saved work is safe on this device." />
    </main>
  );
}

function TryAgain({ title, sub }: { title: string; sub: string }) {
  const t = useT();
  return (
    <>
      <PageHead title={title} sub={sub} />
      <Btn className="justify-self-start" onClick={() => window.location.reload()}>
        {t("retry")}
      </Btn>
    </>
  );
}
