// Installs the sign-in emulator ahead of the journeys, so that none of them waits for it.
import { installEmulator } from "../servers/signIn/install.ts";

installEmulator();
