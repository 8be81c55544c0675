/*
 * Defines the icons for kinds of files, each as a small and a large component from one call.
 * Nearly all are a page with a sign cut out of it: `page` gives it a fixed colour, `neutralPage`
 * one that the theme can replace. Both return a `FileTypeShape`, which `createFileTypeIcons` turns
 * into the pair. They are function declarations, so the constants above them can call them while
 * the module loads.
 */
import { pageSigns, pageWith } from '../drawing/page-drawings.tsx';
import { scrivoPaths } from '../drawing/scrivo-paths.ts';
import { createFileTypeIcons, type FileTypeShape } from './file-type-icon.tsx';

/**
 * The result is taken apart by position, small first. Swapped names would still compile, as both
 * have the same type.
 */
export const [FileWordSmall, FileWordLarge] = createFileTypeIcons(
  'Word',
  page('letterW', '#2f6fd6'),
);
export const [FileVideoSmall, FileVideoLarge] = createFileTypeIcons('Video', neutralPage('play'));
export const [FileTextSmall, FileTextLarge] = createFileTypeIcons('Text', neutralPage('text'));
export const [FileSpreadsheetSmall, FileSpreadsheetLarge] = createFileTypeIcons(
  'Spreadsheet',
  page('cells', '#1f9d61'),
);
export const [FileSketchSmall, FileSketchLarge] = createFileTypeIcons(
  'Sketch',
  page('diamond', '#ff8e21'),
);
export const [FilePresentationSmall, FilePresentationLarge] = createFileTypeIcons(
  'Presentation',
  page('slide', '#3ba0f3'),
);
export const [FilePremiereSmall, FilePremiereLarge] = createFileTypeIcons(
  'Premiere',
  page('film', '#9b49f2'),
);
export const [FilePdfSmall, FilePdfLarge] = createFileTypeIcons('Pdf', page('letterP', '#e0483e'));
/**
 * The only kind with two shapes and without the common page. The pen comes second so that it is
 * painted over the sheet. Each has its own theme variable, with a fallback for each mode. The path
 * of a shape is also its React key, so the two must differ.
 */
export const [FileScrivoSmall, FileScrivoLarge] = createFileTypeIcons(
  'Scrivo',
  {
    path: scrivoPaths.sheet,
    bright: 'var(--tvm-color__glyph__accent, #0061fe)',
    dark: 'var(--tvm-color__glyph__accent, #3984ff)',
  },
  {
    path: scrivoPaths.pen,
    bright: 'var(--tvm-color__glyph__primary, #1e1919)',
    dark: 'var(--tvm-color__glyph__primary, #696663)',
  },
);
export const [FilePackageSmall, FilePackageLarge] = createFileTypeIcons(
  'Package',
  neutralPage('box'),
);
export const [FileGamingSmall, FileGamingLarge] = createFileTypeIcons(
  'Gaming',
  page('gamepad', '#c2569b'),
);
export const [FileFramerSmall, FileFramerLarge] = createFileTypeIcons(
  'Framer',
  page('blocks', '#3ba0f3'),
);
export const [FileFontSmall, FileFontLarge] = createFileTypeIcons('Font', neutralPage('letterA'));
export const [FileFlashSmall, FileFlashLarge] = createFileTypeIcons(
  'Flash',
  page('bolt', '#f25123'),
);
export const [FileExeSmall, FileExeLarge] = createFileTypeIcons('Exe', page('prompt', '#6f7f95'));

/**
 * The same colour serves both modes, and no theme variable can change it. A sign that `pageSigns`
 * lacks does not compile.
 */
function page(sign: keyof typeof pageSigns, color: string): FileTypeShape {
  return { path: pageWith(pageSigns[sign]), bright: color, dark: color };
}

/** In the colour that the theme gives to plain files. */
function neutralPage(sign: keyof typeof pageSigns): FileTypeShape {
  // With the variable set, both modes show the theme's colour; without it, each mode shows its own
  // grey.
  return {
    path: pageWith(pageSigns[sign]),
    bright: 'var(--tvm-color__fileicon__icon, #7f776f)',
    dark: 'var(--tvm-color__fileicon__icon, #978f86)',
  };
}
