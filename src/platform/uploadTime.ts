/** How long an upload of so many bytes may take, in milliseconds: ten seconds more for each MB. */
export const uploadTime = (usual: number, bytes: number): number => usual + Math.floor(bytes / 100);
