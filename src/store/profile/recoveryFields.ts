import type { Business } from "../records/business";

/** How the owner recovers a PIN. It outlives whatever replaces the business's data, or recovery would end unnoticed. */
export const recoveryOf = ({ recoveryMethod, securityQuestion, recoveryEmail }: Business): Partial<Business> => ({
  ...(recoveryMethod && { recoveryMethod }),
  ...(securityQuestion && { securityQuestion }),
  ...(recoveryEmail && { recoveryEmail }),
});
