import { platform, useBiz } from "@/store/useBiz";
import { securityServer } from "@/vault/shared/securityServer";
import { type AccessServices, notConfigured } from "./accessServices";

const security = securityServer(platform);

/** What this device has of them. */
export const deviceServices: AccessServices = {
  ...notConfigured,
  recoveryServer: {
    ...security,
    startRecovery: () => security.startRecovery(useBiz.getState().activeBizId ?? "default"),
  },
};
