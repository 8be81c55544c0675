/*
 * Gives three parts of one published outline a flat colour each.
 */
import outline from 'simple-icons/icons/airtable.svg?raw';
import { outlineParts } from '../drawing/brand-drawings.tsx';
import type { Drawing } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

/**
 * Parts are taken by position, so their order in the SVG decides which one gets which colour.
 */
const [top, right, left] = outlineParts(outline);

export const airtable: Drawing = {
  shapes: () => (
    <>
      <path d={top} fill="#fcb400" />
      <path d={right} fill="#18bfff" />
      <path d={left} fill="#f82b60" />
    </>
  ),
};

export const [AirtableBright, AirtableDark] = createIconPair('Airtable', airtable);
