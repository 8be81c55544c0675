/*
 * Picks an icon for the end of a file name. The component brings the extension into the form of
 * the map's keys, deals with folders first, and then looks in the map, with the text page as the
 * answer for whatever is not listed. The map is built once, as the module loads, from rows of
 * extensions that share an icon. Three plain pages are made here for it and have to stand above
 * it, since its rows read them at once.
 */
import { PairIcon } from '#ui/design/icon-pair/icon-pair.tsx';
import { pageSigns, pageWith } from '../drawing/page-drawings.tsx';
import { FolderBright, FolderDark } from '../marks/folder.tsx';
import { createFileTypeIcons } from './file-type-icon.tsx';
import * as icons from './file-type-icons.ts';

export interface FileExtensionIconProps {
  /** "pdf", with or without a dot, or "folder". */
  extension: string;
  /** Pixels. */
  size?: number;
  className?: string;
}

/** The icon of a file by the end of its name. */
export function FileExtensionIcon({ extension, size = 24, className }: FileExtensionIconProps) {
  // Takes off one leading dot and no more: ".PDF" becomes "pdf", but "tar.gz" stays whole, is not
  // in the map and gets the text page, as does an empty string.
  const name = extension.replace(/^\./, '').toLowerCase();
  // The pixels go on as width and height, because `size` of a file icon is already set to "large"
  // by `createIcon`.
  const image = { width: size, height: size, className };
  // Has to come before the lookup: "folder" is no key of the map and would end as a text page.
  if (name === 'folder') return <PairIcon pair={folder} {...image} />;
  const Icon = iconsByExtension.get(name) ?? icons.FileTextLarge;
  return <Icon {...image} />;
}

/** Whether files that end like this have an icon of their own. */
export function hasFileIcon(extension: string): boolean {
  // Compares the string as it stands, so callers pass it in lower case and without a dot: "pdf"
  // gives true, ".pdf" gives false. Also false for "txt", which is drawn as the fallback page.
  return extension === 'folder' || iconsByExtension.has(extension);
}

const folder = { bright: FolderBright, dark: FolderDark };

/**
 * The pair is small, then large; the empty place skips the small one.
 */
const [, FileImage] = plainPage(
  'Image',
  'M8.500 7a1.800 1.800 0 1 1 0 3.600 1.800 1.800 0 0 1 0-3.600zM6 17l3.600-4.400 2 2.200 2.600-3.600L18 17z',
);
const [, FileAudio] = plainPage('Audio', pageSigns.disc);
const [, FileCode] = plainPage('Code', pageSigns.code);

/**
 * Each row is split at single spaces into one entry per extension, so "ttf otf" gives two keys
 * with the same icon. Keys must be in lower case to be found. A double space would add an empty
 * key, and of an extension listed twice the later row would win.
 */
const iconsByExtension = new Map(
  (
    [
      ['doc docx dot dotx odt rtf gdoc', icons.FileWordLarge],
      ['xls xlsx xlsm xlsb ods csv tsv gsheet numbers', icons.FileSpreadsheetLarge],
      ['ppt pptx pps ppsx potx odp gslides key', icons.FilePresentationLarge],
      ['pdf', icons.FilePdfLarge],
      ['jpg jpeg png gif webp heic heif avif bmp tif tiff svg ico psd ai', FileImage],
      ['mp4 m4v mov avi mkv webm wmv', icons.FileVideoLarge],
      ['mp3 m4a wav flac ogg opus aac wma', FileAudio],
      ['zip rar 7z tar gz tgz bz2 xz dmg iso deb rpm', icons.FilePackageLarge],
      ['js ts jsx tsx py rb go rs java c h cpp cs swift sh json xml yaml yml html css', FileCode],
      ['sketch', icons.FileSketchLarge],
      ['prproj', icons.FilePremiereLarge],
      ['framer framerx', icons.FileFramerLarge],
      ['ttf otf woff woff2', icons.FileFontLarge],
      ['fla swf', icons.FileFlashLarge],
      ['exe msi app appimage', icons.FileExeLarge],
      ['unity unitypackage uasset', icons.FileGamingLarge],
      ['scrivo', icons.FileScrivoLarge],
    ] as const
  ).flatMap(([extensions, icon]) => extensions.split(' ').map((name) => [name, icon] as const)),
);

/**
 * Takes a path and not a key of `pageSigns`, so that the picture sign written above can use it
 * too. The theme's variable wins in both modes; the grey after the comma counts only where it is
 * not set.
 */
function plainPage(kind: string, sign: string) {
  return createFileTypeIcons(kind, {
    path: pageWith(sign),
    bright: 'var(--tvm-color__fileicon__icon, #7f776f)',
    dark: 'var(--tvm-color__fileicon__icon, #978f86)',
  });
}
