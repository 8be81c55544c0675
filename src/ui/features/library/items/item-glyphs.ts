/*
 * Makes two Lucide icons usable as glyphs in the library.
 */
import { ArrowLeft, AudioLines } from 'lucide-react';
import { createGlyph } from '#ui/design/icons/glyph.tsx';

export const BackArrow = createGlyph(ArrowLeft);
export const Tone = createGlyph(AudioLines);
