import type { CredentialStore } from "@/vault/lock/fingerprint";

/** Stands in for the phone's fingerprint plugin. It closes over nothing, so a journey can send it into the page. */
export function createTestSensor() {
  const kept = new Map<string, { password: string; isBound: boolean; fingers: number }>();
  const sensor = {
    kept,
    /** The titles of the prompts that were shown. */
    prompts: [] as string[],
    /** How many fingers the phone knows; another number invalidates what was bound to them. */
    fingers: 1,
    cancels: false,
  };

  function prompt(title: string) {
    sensor.prompts.push(title);
    if (sensor.cancels) throw Object.assign(new Error("User cancelled"), { code: "16" });
  }

  const plugin: CredentialStore = {
    isAvailable: async () => ({ isAvailable: sensor.fingers > 0 }),
    async setCredentials({ server, password, accessControl, title }) {
      prompt(title);
      kept.set(server, { password, isBound: accessControl === 1, fingers: sensor.fingers });
    },
    async getSecureCredentials({ server, title }) {
      const credential = kept.get(server);
      if (!credential) throw Object.assign(new Error("Nothing stored"), { code: "21" });
      if (credential.isBound && credential.fingers !== sensor.fingers) throw new Error("Key permanently Invalidated");
      prompt(title);
      return { password: credential.password };
    },
    deleteCredentials: async ({ server }) => void kept.delete(server),
  };
  return Object.assign(sensor, plugin);
}
