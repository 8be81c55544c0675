/*
 * The published outline in a single blue, with one drawing for both modes.
 */
import outline from 'simple-icons/icons/okta.svg?raw';
import { brandOutline } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const okta = brandOutline(outline, '#007dc1');

export const [OktaBright, OktaDark] = createIconPair('Okta', okta);
