// What the screens before an open business may ask of the account's server.
export { restGetIndex, restSaveProfile } from "../account/api";
