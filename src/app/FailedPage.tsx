import { PageHead } from "@/kit/PageHead";
import { Link, useRouteError } from "react-router";
import { TryAgain } from "./FailedProgram";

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
