import type { Database, Platform } from "@/platform/platform";

/** Gives a test device a folder "Backups" to choose. Its files are kept by their paths. */
export function withFolder(platform: Platform) {
  const disk = { files: new Map<string, Blob>(), isAllowed: true, isFull: false, questions: 0 };
  const { files } = disk;

  const fileAt = (path: string) => ({
    getFile: async () => files.get(path),
    createWritable: async () => ({
      async write(content: Blob) {
        if (disk.isFull) throw new DOMException("The disk is full.", "QuotaExceededError");
        files.set(path, content);
      },
      close: async () => undefined,
    }),
  });

  const folderAt = (path: string): unknown => ({
    kind: "directory",
    name: "Backups",
    queryPermission: async () => (disk.isAllowed ? "granted" : "prompt"),
    requestPermission: async () => (disk.questions++, "denied"),
    getDirectoryHandle: async (name: string) => folderAt(`${path}${name}/`),
    async getFileHandle(name: string) {
      if (!files.has(path + name)) files.set(path + name, new Blob());
      return fileAt(path + name);
    },
    keys: () => [...files.keys()].filter((file) => file.startsWith(path)).map((file) => file.slice(path.length)),
    removeEntry: async (name: string) => files.delete(path + name),
  });

  // A real database keeps a folder with its methods, which the one in memory cannot.
  let chosen: unknown;
  const handles = {
    get: async () => chosen,
    write: async ([{ put }]: { put: unknown }[]) => void (chosen = put),
    close() {},
  } as unknown as Database;
  const { open } = platform.databases;
  platform.databases.open = async (name, ...rest) => (name === "keyval-store" ? handles : open(name, ...rest));
  Object.assign(platform.files, { canPickFolder: true, pickFolder: async () => folderAt("") });
  return disk;
}
