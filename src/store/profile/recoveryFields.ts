import type { Business } from "../records/business";

/**
 * How the owner recovers a PIN, and what proves him. It outlives whatever replaces the business's data, or recovery would
 * end unnoticed.
 */
export const recoveryOf = ({
  recoveryMethod,
  securityQuestion,
  recoveryEmail,
  ownersWord,
}: Business): Partial<Business> => ({
  ...(ownersWord && { ownersWord }),
  ...(recoveryMethod && { recoveryMethod }),
  ...(securityQuestion && { securityQuestion }),
  ...(recoveryEmail && { recoveryEmail }),
});
