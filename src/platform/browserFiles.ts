import type { Clipboard, Files, Share } from "./device";

declare global {
  interface Window {
    /** Missing on phones and in some browsers. */
    showDirectoryPicker?: (options: { mode: "readwrite" }) => Promise<FileSystemDirectoryHandle>;
  }
}

export const browserFiles: Files = {
  download(name, content, type = "text/csv") {
    const url = URL.createObjectURL(content instanceof Blob ? content : new Blob([content], { type }));
    const link = document.createElement("a");
    link.href = url;
    link.download = name;
    document.body.append(link);
    link.click();
    link.remove();
    // The browser may still be reading the file.
    setTimeout(() => URL.revokeObjectURL(url), 2000);
  },
  get canPickFolder() {
    return "showDirectoryPicker" in window;
  },
  async pickFolder() {
    if (!window.showDirectoryPicker) throw new Error("This device has no folders to choose from.");
    return window.showDirectoryPicker({ mode: "readwrite" });
  },
};

export const browserShare: Share = {
  canShare: (files) => Boolean(navigator.canShare?.({ files })),
  async send(content) {
    try {
      if (!navigator.share) return "unavailable";
      await navigator.share(content);
      return "shared";
    } catch (error) {
      return error instanceof DOMException && error.name === "AbortError" ? "cancelled" : "unavailable";
    }
  },
};

export const browserClipboard: Clipboard = {
  get available() {
    return Boolean(navigator.clipboard);
  },
  async copy(text) {
    try {
      await navigator.clipboard.writeText(text);
      return true;
    } catch {
      return false;
    }
  },
};
