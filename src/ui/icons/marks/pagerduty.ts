/*
 * The published outline in a single green, with one drawing passed on for both modes.
 */
import outline from 'simple-icons/icons/pagerduty.svg?raw';
import { brandOutline } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const pagerduty = brandOutline(outline, '#06ac38');

export const [PagerdutyBright, PagerdutyDark] = createIconPair('Pagerduty', pagerduty);
