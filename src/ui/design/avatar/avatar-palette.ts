import { designTokens } from '../tokens/design-tokens.ts';

/** Any colour of a style sheet, as a rule a reference to a token. */
export interface AvatarPalette {
  background: string;
  foreground: string;
}

const { Color } = designTokens;

const palettes: readonly AvatarPalette[] = [
  { background: Color['Identity Blue'], foreground: Color['Identity On Blue'] },
  { background: Color['Identity Orange'], foreground: Color['Identity On Orange'] },
  { background: Color['Identity Green'], foreground: Color['Identity On Green'] },
  { background: Color['Identity Purple'], foreground: Color['Identity On Purple'] },
  { background: Color['Identity Yellow'], foreground: Color['Identity On Yellow'] },
  { background: Color['Identity Cyan'], foreground: Color['Identity On Cyan'] },
  { background: Color['Identity Magenta'], foreground: Color['Identity On Magenta'] },
  { background: Color['Identity Red'], foreground: Color['Identity On Red'] },
];

/**
 * The colours of a person. The same text gives the same ones everywhere, so pass the e-mail
 * address, or the name where there is none. Without a text: any, for a guest.
 */
export function pickAvatarPalette(text?: string): AvatarPalette {
  const position = text === undefined ? Math.floor(Math.random() * palettes.length) : hash(text);
  return palettes[position % palettes.length] ?? { background: '', foreground: '' };
}

/** A background with black or white on it, whichever can be read. */
export function paletteOfColor(background: string): AvatarPalette {
  // At this lightness both reach 4.5:1.
  return {
    background,
    foreground: `oklch(from ${background} clamp(0, (0.57 - l) * 1000, 1) 0 0)`,
  };
}

/** FNV-1a: spreads texts that differ in one letter. */
function hash(text: string): number {
  let value = 0x811c9dc5;
  for (const character of text) {
    value = Math.imul(value ^ (character.codePointAt(0) ?? 0), 0x01000193);
  }
  return value >>> 0;
}
