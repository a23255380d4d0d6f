import { beforeEach } from "vitest";

// The files of a run share one browser. What a test remembered there, such as the language, is gone for the next.
localStorage.clear();
beforeEach(() => localStorage.clear());
