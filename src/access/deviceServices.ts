/*
 * Fulfils `AccessServices` with the store and the security server. Store state is read at the
 * moment of each call, so a change of business in between is respected.
 */
import { platform, useBiz } from "@/store/useBiz";
import type { AccessServices } from "./accessServices";

/**
 * Imports the module on demand; after the first call it comes from the module cache.
 */
const server = async () => (await import("@/vault/shared/securityServer")).securityServer(platform);

/** What this device has of them. */
export const deviceServices: AccessServices = {
  fingerprint: useBiz.fingerprint,
  staffCloudLogin: (email, pin) => useBiz.getState().staffCloudLogin(email, pin),
  recoveryServer: {
    // Recovery is started for the business active now, or under "default" when there is none.
    startRecovery: async () => (await server()).startRecovery(useBiz.getState().activeBizId ?? "default"),
    verifyRecoveryQuestion: async (...given) => (await server()).verifyRecoveryQuestion(...given),
    sendOtp: async (purpose) => (await server()).sendOtp(purpose),
    verifyRecoveryOtp: async (...given) => (await server()).verifyRecoveryOtp(...given),
    completeRecovery: async (challengeId) => (await server()).completeRecovery(challengeId),
  },
};
