/*
 * Turns Lucide's icons into glyphs that share one rule for the weight of their lines. The imports
 * are renamed with `Icon` at the end, which leaves the plain names free for the exports.
 */
import {
  Check as CheckIcon,
  ChevronDown as ChevronDownIcon,
  ChevronLeft as ChevronLeftIcon,
  ChevronRight as ChevronRightIcon,
  CircleCheck as CircleCheckIcon,
  CircleX as CircleXIcon,
  Info as InfoIcon,
  Search as SearchIcon,
  X as XIcon,
} from 'lucide-react';
import { createGlyph } from './glyph.tsx';

/** The glyphs that the components themselves draw. */
export const Check = createGlyph(CheckIcon);
export const ChevronDown = createGlyph(ChevronDownIcon);
export const ChevronLeft = createGlyph(ChevronLeftIcon);
export const ChevronRight = createGlyph(ChevronRightIcon);
export const CircleCheck = createGlyph(CircleCheckIcon);
export const CircleX = createGlyph(CircleXIcon);
export const Info = createGlyph(InfoIcon);
export const Search = createGlyph(SearchIcon);
/**
 * Lucide's name for this drawing is `X`.
 */
export const Close = createGlyph(XIcon);
