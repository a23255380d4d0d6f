import { PermittedLink } from "@/navigation/PermittedLink";

/** Leads back to the command centre. */
export const HubLink = () => (
  <PermittedLink className="btn btn-ghost" to="/clinic">
    Command Hub
  </PermittedLink>
);
