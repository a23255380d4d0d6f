import { APP_NAME } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { PageHead } from "@/kit/PageHead";
import { useT } from "@/language/useT";
import { Link, useRouteError } from "react-router";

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
