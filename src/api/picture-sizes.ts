/** The sizes in which the cloud draws the picture of a film: pixels, by the names that addresses have for them. */
export const pictureSizes = [
  { name: 'small', width: 640, height: 360 },
  { name: 'medium', width: 1280, height: 720 },
  { name: 'large', width: 1920, height: 1080 },
  { name: 'xlarge', width: 3840, height: 2160 },
] as const;
