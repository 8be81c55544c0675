/*
 * Converts between hexadecimal digits and the hue, saturation and brightness that the picker's
 * surfaces work with. Parsing leaves the numbers unrounded and formatting rounds only at the end,
 * so a colour that goes both ways keeps its digits.
 */
import { isValidHexColor } from '#stack-model/stack.ts';

/** A colour as it is chosen: by hue (0 to 360), saturation and brightness (both 0 to 100). */
export interface ColorValue {
  hue: number;
  saturation: number;
  brightness: number;
}

/** Undefined for a text that is no colour. */
export function parseHexColor(text: string | undefined): ColorValue | undefined {
  if (!text || !isValidHexColor(text)) return undefined;
  const digits = text.length === 4 ? text.slice(1).replace(/./g, '$&$&') : text.slice(1);
  const [red = 0, green = 0, blue = 0] = [0, 2, 4].map(
    (start) => Number.parseInt(digits.slice(start, start + 2), 16) / 255,
  );
  const high = Math.max(red, green, blue);
  const range = high - Math.min(red, green, blue);
  // Greys have no range between their channels; they keep hue 0 and avoid a division by zero.
  let sixth = 0;
  if (range > 0) {
    // Blue above green makes this negative; adding 6 brings it round. "#ff0080" gives about 5.5, a
    // hue near 330.
    if (high === red) sixth = ((green - blue) / range + 6) % 6;
    else if (high === green) sixth = (blue - red) / range + 2;
    else sixth = (red - green) / range + 4;
  }
  return {
    hue: sixth * 60,
    saturation: high === 0 ? 0 : (range / high) * 100,
    brightness: high * 100,
  };
}

/** "#" and six lower-case digits. */
export function formatHexColor({ hue, saturation, brightness }: ColorValue): string {
  // `part` is how far saturation pulls this channel down. At hue 120, green (offset 3) has
  // position 5 and part 0, so it stays full; red (offset 5) has position 1 and part 1, so full
  // saturation takes it to 0.
  const channel = (offset: number) => {
    const position = (offset + hue / 60) % 6;
    const part = Math.max(0, Math.min(position, 4 - position, 1));
    const value = (brightness / 100) * (1 - (saturation / 100) * part);
    return Math.round(value * 255)
      .toString(16)
      .padStart(2, '0');
  };
  return `#${channel(5)}${channel(3)}${channel(1)}`;
}
