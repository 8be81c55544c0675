/** "standard" and 20 are "medium", 12 is "small": names that older callers use. */
export type IconSize = 'small' | 'medium' | 'large' | 'standard' | 12 | 20;

type IconLength = number | string;

/** The size of an icon in pixels. A length in pixels wins over the size's name. */
export function iconPixelSize(size: IconSize, length?: IconLength): number {
  const pixels = length === undefined ? undefined : pixelsOf(length);
  if (pixels !== undefined) return pixels;
  if (size === 'small') return 16;
  return size === 'large' ? 32 : 24;
}

/** The icons in a control: small in small controls, medium in all others. */
export function controlIconSize(controlSize?: string): 'small' | 'medium' {
  return controlSize === 'small' ? 'small' : 'medium';
}

function pixelsOf(length: IconLength): number | undefined {
  if (typeof length === 'number') return length;
  const text = length.endsWith('px') ? /\d+/.exec(length)?.[0] : length;
  const number = text?.trim() ? Number(text) : Number.NaN;
  return Number.isNaN(number) ? undefined : Math.trunc(number);
}
