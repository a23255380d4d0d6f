import type { AccessServices } from "@/access/accessServices";

const signedOut = () => Promise.reject(new Error("Not signed in."));

/** What the lock screen is told on a device without a sensor and without a cloud account. */
export const bareDevice: AccessServices = {
  fingerprint: {
    bioOn: () => false,
    bioGetPin: async () => null,
    bioDisable: async () => undefined,
    markOfferAfterPin: () => undefined,
    takeOffer: () => false,
  },
  staffCloudLogin: async () => ({ ok: false, needSignIn: true }),
  recoveryServer: {
    startRecovery: signedOut,
    verifyRecoveryQuestion: signedOut,
    sendOtp: signedOut,
    verifyRecoveryOtp: signedOut,
    completeRecovery: signedOut,
  },
};
