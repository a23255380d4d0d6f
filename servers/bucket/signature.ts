/*
 * Decides whether a request was signed with a known secret. The authorization header is taken
 * apart first, then key, time and body hash are checked, and only then is the request put into its
 * canonical form and signed for comparison. The first check that fails gives the answer.
 */
import { createHash, createHmac } from "node:crypto";

const AUTHORIZATION =
  /^AWS4-HMAC-SHA256 Credential=([^/]+)\/(\d{8})\/([^/]+)\/s3\/aws4_request, ?SignedHeaders=([^,]+), ?Signature=([0-9a-f]{64})$/;
/** By how many milliseconds the clock of a request may be wrong. */
const SKEW = 900_000;

const sha256 = (content: string | Buffer) => createHash("sha256").update(content).digest("hex");
const hmac = (key: string | Buffer, text: string) => createHmac("sha256", key).update(text).digest();
/**
 * `encodeURIComponent` leaves these five signs alone, but the canonical form needs them encoded:
 * `(` becomes `%28`.
 */
const encode = (text: string) =>
  encodeURIComponent(text).replaceAll(/[!'()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`);

/** Works out the Signature Version 4 of a request anew. Answers S3's code for what is wrong with it, or null. */
export function signatureFault(request: Request, body: Buffer, secrets: Map<string, string>): string | null {
  const url = new URL(request.url);
  const header = (name: string) => request.headers.get(name) ?? (name === "host" ? url.host : "");
  const [, keyId, day, region, signed, signature] = AUTHORIZATION.exec(header("authorization")) ?? [];
  if (!keyId) return "AccessDenied";
  const secret = secrets.get(keyId);
  if (!secret) return "InvalidAccessKeyId";

  const date = header("x-amz-date");
  // Turns `20260401T100000Z` into `2026-04-01T10:00:00Z`, which `Date.parse` can read.
  const time = Date.parse(date.replace(/(....)(..)(..)T(..)(..)(..)Z/, "$1-$2-$3T$4:$5:$6Z"));
  // Put as a negation so that an unreadable date is refused as well: it gives NaN, and no
  // comparison with NaN is true.
  if (!(Math.abs(Date.now() - time) < SKEW) || !date.startsWith(day)) return "RequestTimeTooSkewed";
  const bodyHash = header("x-amz-content-sha256");
  if (bodyHash !== "UNSIGNED-PAYLOAD" && bodyHash !== sha256(body)) return "XAmzContentSHA256Mismatch";

  const path = url.pathname.split("/").map((part) => encode(decodeURIComponent(part)));
  const query = [...url.searchParams].map(([name, value]) => `${encode(name)}=${encode(value)}`).sort();
  const headers = signed.split(";").map((name) => `${name}:${header(name).trim().replaceAll(/ +/g, " ")}`);
  // The empty string makes the blank line that the format wants after the headers.
  const canonical = [request.method, path.join("/"), query.join("&"), ...headers, "", signed, bodyHash].join("\n");
  const scope = [day, region, "s3", "aws4_request"];
  // Each result is the key for the next step: the secret signs the day, that signs the region, and
  // so on through the scope.
  const key = scope.reduce<string | Buffer>(hmac, `AWS4${secret}`);
  const expected = hmac(key, ["AWS4-HMAC-SHA256", date, scope.join("/"), sha256(canonical)].join("\n"));
  return expected.toString("hex") === signature ? null : "SignatureDoesNotMatch";
}
