import { createWebsite } from "../../servers/website/website";
import { TEST_PROJECT } from "./testSignIn";

/** The stand-in of the maker's website without a port: its `fetch` is the server of a test device. */
export const createTestWebsite = () => createWebsite({ project: TEST_PROJECT });
