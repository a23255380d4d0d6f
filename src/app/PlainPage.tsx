import { APP_NAME } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { Link } from "react-router";

/** The page of a route whose screen is not built yet. */
export function PlainPage({ title }: { title: string }) {
  return <h1 className="text-2xl font-bold">{title}</h1>;
}

/** What is shown while the code of the first page is on its way. */
export function Loading() {
  return <p className="grid min-h-dvh place-items-center text-muted">Loading {APP_NAME}…</p>;
}

/** The page for a path that does not exist. */
export function NotFoundPage() {
  return (
    <>
      <h1 className="text-2xl font-bold">This page does not exist</h1>
      <p className="mt-2">
        <Link className="text-accent underline" to="/">
          Go to the first page
        </Link>
      </p>
    </>
  );
}

/** Shown in place of a page that failed, most often because its code could not be loaded. */
export function FailedPage() {
  return (
    <>
      <h1 className="text-2xl font-bold">This page could not be opened</h1>
      <p className="mt-2">Check your connection and try again. Your saved work is safe on this device.</p>
      <Btn className="mt-4" onClick={() => window.location.reload()}>
        Try again
      </Btn>
    </>
  );
}
