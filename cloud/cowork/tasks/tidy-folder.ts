import { CloudFiles } from '../../files/cloud-files.ts';
import { extensionOf } from '../../files/media-types.ts';
import type { Step } from '../steps.ts';
import type { TaskMaker } from './task.ts';

/** Puts the files of the folder into a folder for each kind. */
export const tidyFolder: TaskMaker = ({ text, session, context, words }) => {
  if (!/\b(?:tidy|clean) up\b|\b(?:organi[sz]e|sort)\b.*\b(?:files|folder)\b/i.test(text)) {
    return undefined;
  }
  const folder = session.havlund_path;
  const entries = new CloudFiles(context.store).list(folder) ?? [];
  const moves = entries.flatMap((entry): Extract<Step, { does: 'move' }>[] => {
    if (entry['.tag'] === 'folder') return [];
    const place = words.kindsOfFiles[kinds[extensionOf(entry.name)] ?? 'other'];
    return [{ does: 'move', from: entry.path_display, to: `${folder}/${place}/${entry.name}` }];
  });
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
  pdf: 'text',
  docx: 'text',
  csv: 'table',
  xlsx: 'table',
  png: 'picture',
  jpg: 'picture',
  wav: 'recording',
  mp3: 'recording',
  mp4: 'recording',
};
