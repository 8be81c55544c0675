/*
 * The published browser outline in a single colour, with one drawing for both modes.
 */
import outline from 'simple-icons/icons/firefoxbrowser.svg?raw';
import { brandOutline } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const firefox = brandOutline(outline, '#ff7139');

export const [FirefoxBright, FirefoxDark] = createIconPair('Firefox', firefox);
