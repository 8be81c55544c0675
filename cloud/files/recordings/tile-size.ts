/** Small pictures of a recording, side by side in one file. Pixels; each stands for some seconds. */
export const tileSize = { width: 160, height: 90, seconds: 5, columns: 6 };
