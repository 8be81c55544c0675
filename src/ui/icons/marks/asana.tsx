/*
 * Fills the parts of the published outline with one shared radial gradient. The path doubles as
 * the React key, which works as long as no two parts are equal.
 */
import outline from 'simple-icons/icons/asana.svg?raw';
import { outlineParts } from '../drawing/brand-drawings.tsx';
import { type Drawing, radial } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const asana: Drawing = {
  definitions: [radial([12, 13, 13], '#ffb900', '#f95d8f', '#f95353')],
  shapes: ([paint]) =>
    outlineParts(outline).map((path) => <path key={path} d={path} fill={paint} />),
};

export const [AsanaBright, AsanaDark] = createIconPair('Asana', asana);
