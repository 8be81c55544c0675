let context: CanvasRenderingContext2D | null | undefined;

/** The width of a text in pixels, as its ink stands in the font. */
export function measureText(text: string, font: string): number {
  // One surface for the whole page: every truncated text measures on it.
  if (context === undefined) context = document.createElement('canvas').getContext('2d');
  if (!context) return 0;
  context.font = font;
  const { actualBoundingBoxLeft, actualBoundingBoxRight } = context.measureText(text);
  return actualBoundingBoxLeft + actualBoundingBoxRight;
}
