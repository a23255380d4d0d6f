/**
 * How long an upload of so many bytes may take, in milliseconds: as long as it needs at 64 kbit/s, to which many lines fall
 * once the data of the day is used up.
 */
export const uploadTime = (usual: number, bytes: number): number => usual + Math.ceil(bytes / 8);
