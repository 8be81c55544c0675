/*
 * Wraps icons of lucide-react with createGlyph once, when the module loads, so that the cards and
 * rows that import one share the same glyph.
 */
import {
  Ban,
  Box,
  FilePen,
  Lightbulb,
  ListChecks,
  ScanEye,
  SquareTerminal,
  Wrench,
} from 'lucide-react';
import { createGlyph } from '#ui/design/icons/glyph.tsx';

export const Command = createGlyph(SquareTerminal);
export const Declined = createGlyph(Ban);
export const FileEdit = createGlyph(FilePen);
export const Model = createGlyph(Box);
export const Plan = createGlyph(ListChecks);
export const Review = createGlyph(ScanEye);
export const Thought = createGlyph(Lightbulb);
export const Tool = createGlyph(Wrench);
