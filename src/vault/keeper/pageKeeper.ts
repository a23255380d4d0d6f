import type { Keeper, createKeeper } from "./keeper";

/** A keeper seen from afar: each call goes by its name. */
export const keeperBehind = (call: (name: string, values: unknown[]) => Promise<unknown>) =>
  new Proxy({} as Keeper, {
    get:
      (_, name) =>
      (...values: unknown[]) =>
        call(String(name), values),
  });

export type Calls = Record<string, (...values: unknown[]) => Promise<unknown>>;

/** A keeper within the page. Few devices need one, so its code comes only with the first call. */
export function pageKeeper(...settings: Parameters<typeof createKeeper>): Keeper {
  let keeper: Promise<Calls> | undefined;
  return keeperBehind(async (name, values) => {
    keeper ??= import("./keeper").then((code) => code.createKeeper(...settings) as unknown as Calls);
    return (await keeper)[name](...values);
  });
}
