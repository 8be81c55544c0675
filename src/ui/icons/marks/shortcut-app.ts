/*
 * The published shortcut outline in a single colour, kept under a name apart from the Shortcut
 * mark.
 */
import outline from 'simple-icons/icons/shortcut.svg?raw';
import { brandOutline } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const shortcutApp = brandOutline(outline, '#6f72f0');

export const [ShortcutAppBright, ShortcutAppDark] = createIconPair('ShortcutApp', shortcutApp);
