/** What a question says of the cloud copy before a business is deleted. */
export const CLOUD_COPY_KEPT = (
  <>
    If cloud backup is on, the encrypted copy stays on the server for <b>7 days</b>. Deleted a real business by mistake?
    Contact support within a week to restore it.
  </>
);
