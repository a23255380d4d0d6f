/** A part of the vault whose code the first page does not carry. */
export interface OnDemand<T> {
  /** Loads it, once. When its code cannot be fetched, the next call tries again. */
  load(): Promise<T>;
  /** Null as long as nobody has needed it. */
  loaded(): T | null;
}

export function onDemand<T>(make: () => Promise<T>): OnDemand<T> {
  let loading: Promise<T> | null = null;
  let part: T | null = null;
  return {
    load() {
      loading ??= make().then((made) => (part = made));
      loading.catch(() => (loading = null));
      return loading;
    },
    loaded: () => part,
  };
}
