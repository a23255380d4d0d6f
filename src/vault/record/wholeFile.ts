/** For each file one with its bytes that is a part of no other: itself, where it was made so. */
const whole = new WeakMap<Blob, Blob>();

/** Notes a file that was just made of new bytes, so that a database may take it as it is. */
export function knownWhole(file: Blob): Blob {
  whole.set(file, file);
  return file;
}

/** Bytes that the page reads at once: it would stand still for all of a large business. */
const PART = 3 * 1024 * 1024;

/**
 * The same bytes as a file that a database may take. In place of a part of a file, Safari stores the whole one that the
 * part is of; and it deletes a stored file, with all that was read from it, once its record is written anew.
 */
export async function wholeFile(file: Blob, part = PART): Promise<Blob> {
  const known = whole.get(file);
  if (known) return known;
  const parts: Blob[] = [];
  for (let from = 0; from < file.size; from += part)
    parts.push(new Blob([await file.slice(from, from + part).arrayBuffer()]));
  const made = knownWhole(new Blob(parts));
  whole.set(file, made);
  return made;
}
