/*
 * Turns a wish to tidy up into a plan that lists the session's folder and moves its loose files
 * into one subfolder per kind. Patterns decide first whether the wish fits, and undefined hands it
 * back. The folder is only looked at here: the moves are returned as steps, and the answer takes
 * its counts from those same moves.
 */
import { CloudFiles } from '../../files/cloud-files.ts';
import { extensionOf, mediaTypeOf } from '../../files/media-types.ts';
import type { Step } from '../steps.ts';
import { namedFiles } from './named-files.ts';
import type { TaskMaker } from './task.ts';

const asksToTidy =
  /\b(?:tidy|clean) up\b|\b(?:organi[sz]e|sort)\b.*\b(?:files|folder|documents|receipts|invoices|photos|pictures)\b/i;
const hasOtherOrder =
  /\bby (?:the )?(?:amount|client|customer|date|day|month|name|project|quarter|shop|size|supplier|year)s?\b/i;

const asksToSpare = /\b(?:but|don[’']t|except|ignore|keep|leave|not|only|skip|without)\b/i;

/** Puts the files of the folder into a folder for each kind. */
export const tidyFolder: TaskMaker = (wish) => {
  const { text, session, context, words } = wish;
  if (!asksToTidy.test(text) || hasOtherOrder.test(text)) return undefined;
  // "Leave Notes.md where it is" can be heeded, "leave the newest ones" can't.
  const hasExceptions = asksToSpare.test(text.replace(/\b(?:do not|don[’']t) delete\b/gi, ''));
  // Without the file the user is looking at, so that it isn't spared unless the wish names it.
  const spared = hasExceptions ? namedFiles({ ...wish, file: undefined }) : [];
  // An exception that matches no file would be ignored by the moves, so the wish is given up
  // instead.
  if (hasExceptions && spared.length === 0) return undefined;
  const folder = session.havlund_path;
  const files = new CloudFiles(context.store);
  const placeFor = (kind: KindOfFile) => {
    const place = `${folder}/${words.kindsOfFiles[kind]}`;
    // A file may already have the name of the kind's folder; then the folder gets a free name. An
    // existing folder is used as it is.
    return files.find(place)?.['.tag'] === 'file' ? files.freePath(place) : place;
  };
  const moves = (files.list(folder) ?? []).flatMap((entry): Extract<Step, { does: 'move' }>[] => {
    if (entry['.tag'] === 'folder' || spared.some(({ id }) => id === entry.id)) return [];
    const to = `${placeFor(kindOf(entry.name))}/${entry.name}`;
    return [{ does: 'move', from: entry.path_display, to }];
  });
  // Two texts and one picture make three moves but two folders.
  const folders = new Set(moves.map(({ to }) => to.slice(0, to.lastIndexOf('/'))));
  return {
    parts: [
      { name: words.lookStep, steps: [{ does: 'list', folder }] },
      ...(moves.length > 0 ? [{ name: words.moveStep(moves.length), steps: moves }] : []),
    ],
    answer: moves.length > 0 ? words.tidied(moves.length, folders.size) : words.isTidy,
  };
};

export type KindOfFile = 'text' | 'table' | 'picture' | 'recording' | 'other';

const kinds: Readonly<Record<string, KindOfFile>> = {
  md: 'text',
  txt: 'text',
  rtf: 'text',
  pdf: 'text',
  doc: 'text',
  docx: 'text',
  csv: 'table',
  xls: 'table',
  xlsx: 'table',
};

function kindOf(name: string): KindOfFile {
  // The media type goes before the table: only what is no image, audio or video is looked up by
  // its extension.
  const [family] = mediaTypeOf(name).split('/');
  if (family === 'image') return 'picture';
  if (family === 'audio' || family === 'video') return 'recording';
  return kinds[extensionOf(name)] ?? 'other';
}
