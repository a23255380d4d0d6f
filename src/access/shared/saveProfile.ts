import { done } from "@/base/reply";
import { type Caller, RestError, restRequest } from "@/vault/shared/restRequest";

/** Keeps the owner's details with his account. */
export async function restSaveProfile(platform: Caller, user: { uid: string } | null, profile: object): Promise<void> {
  if (!user) throw new RestError("auth", "Not signed in.");
  await restRequest(platform, "/api/profile", done, { method: "PUT", body: profile });
}
