export interface Size {
  width: number;
  height: number;
}

/** Pixels kept free around an image: on both sides together, and above and below, where the zoom floats. */
export const imagePadding = { horizontal: 48, vertical: 120 };

const free = ({ width, height }: Size): Size => ({
  width: Math.max(1, width - imagePadding.horizontal),
  height: Math.max(1, height - imagePadding.vertical),
});

/** At which scales an image is seen whole, and as wide as its room. */
export function imageFitScales(image: Size, room: Size) {
  const { width, height } = free(room);
  const fitWidth = width / image.width;
  return { fit: Math.min(fitWidth, height / image.height), fitWidth };
}

/** The largest box of that ratio (width for each pixel of height) in the room. */
export function fitBoxOfAspectRatio(room: Size, aspectRatio: number): Size {
  const { width, height } = free(room);
  return width / height > aspectRatio
    ? { width: height * aspectRatio, height }
    : { width, height: width / aspectRatio };
}

/** The part of the window's width, in "vw", by which browsers choose one of several images. */
export function widthToViewportShare(width: number): number {
  return (width / window.innerWidth) * 100;
}
