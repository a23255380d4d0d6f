/** A request that is not carried out. Thrown inside a transaction, it also takes back what was written. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

export const badInput = (message: string) => new Refusal(400, "BAD_INPUT", message);
export const forbidden = () => new Refusal(403, "FORBIDDEN", "This account may not do that for this business.");
export const notFound = (message = "Not found.") => new Refusal(404, "NOT_FOUND", message);
export const tooMany = (message: string) => new Refusal(429, "LIMIT", message);

/** The reply to whatever was thrown. What was not foreseen is logged, and the client learns nothing of it. */
export function replyToFailure(error: unknown): Response {
  if (!(error instanceof Refusal)) {
    console.error(error instanceof Error ? error.stack : error);
    return replyToFailure(new Refusal(500, "SERVER_ERROR", "The server failed. Try again."));
  }
  // The rest of an oversized body is still on its way and would be read as the next request.
  const headers = error.status === 413 ? { connection: "close" } : undefined;
  return Response.json({ ok: false, code: error.code, error: error.message }, { status: error.status, headers });
}
