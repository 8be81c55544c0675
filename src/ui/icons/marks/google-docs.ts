/*
 * The published outline in one blue, unlike the Gdocs mark, which is a page.
 */
import outline from 'simple-icons/icons/googledocs.svg?raw';
import { brandOutline } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const googleDocs = brandOutline(outline, '#4285f4');

export const [GoogleDocsBright, GoogleDocsDark] = createIconPair('GoogleDocs', googleDocs);
