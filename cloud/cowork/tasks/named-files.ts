import { CloudFiles, type StoredEntry } from '../../files/cloud-files.ts';
import { folderOf, isWithin } from '../../files/stored-entry.ts';
import type { TaskMaker, Wish } from './task.ts';

/** "Delete Old notes.md" */
export const deleteFiles: TaskMaker = (wish) => {
  const { text, session, words } = wish;
  const isForSeenFile = /\b(?:this|the) (?:file|document)\b/i.test(text);
  const entries = namedFiles(isForSeenFile ? wish : { ...wish, file: undefined });
  if (entries.length === 0) return undefined;
  // "Remove the last line from Notes.md" and "Remove this paragraph" ask for a change. Names may hold any words.
  const withoutNames = entries.reduce(
    (left, { name }) => left.toLowerCase().replaceAll(name.toLowerCase(), '*'),
    text,
  );
  const isForWholeFiles =
    /^\W*(?:please\s+)?(?:delete|remove)\s+(?:(?:the|this|both|all|my|our|of|files?|documents?)\b\s*)*(?:["“«]?\s*\*|$)/im;
  if (!isForWholeFiles.test(withoutNames)) return undefined;
  const names = entries.map(({ name }) => name);
  return {
    parts: [
      { name: words.lookStep, steps: [{ does: 'list', folder: session.havlund_path }] },
      {
        name: words.deleteStep(names),
        steps: entries.map(({ path_display: path, rev }) => ({
          does: 'delete',
          path,
          knownRev: rev,
        })),
      },
    ],
    answer: words.deleted(names),
  };
};

/** "Delete the old receipts", where no file is called that: nothing is done, and least of all written. */
export const findNothing: TaskMaker = ({ text, session, words }) => {
  if (!/^\W*(?:please\s+)?(?:delete|remove|rename|move)\b/i.test(text)) return undefined;
  const look = {
    name: words.lookStep,
    steps: [{ does: 'list' as const, folder: session.havlund_path }],
  };
  return { parts: [look], answer: words.foundNone };
};

/** "Rename Notes.md to Decisions.md" */
export const renameFile: TaskMaker = (wish) => {
  const { text, words } = wish;
  const [, newName = ''] =
    /\brename\b.+\b(?:to|into|as)\s+["“«]?([^"”»/]+?)["”».!]*$/i.exec(text) ?? [];
  const entry = newName && namedFiles({ ...wish, text: text.slice(0, -newName.length) })[0];
  if (!entry) return undefined;
  const extension = /\.\w+$/.exec(entry.name)?.[0] ?? '';
  const name = /\.\w+$/.test(newName) ? newName : newName + extension;
  const from = entry.path_display;
  return {
    parts: [
      {
        name: words.renameStep(entry.name, name),
        steps: [{ does: 'move', from, to: `${folderOf(from)}/${name}` }],
      },
    ],
    answer: words.renamed(entry.name, name),
  };
};

/**
 * Files of the folder whose names stand in the wish, or the one that the user was looking at. When a wish
 * was changed, the last line that names some counts: "Delete that one instead" must not delete both.
 */
export function namedFiles({ text, file, session, context }: Wish): StoredEntry[] {
  const files = new CloudFiles(context.store);
  const present = (files.list(session.havlund_path) ?? []).filter(isFile);
  // "Old notes.md" isn't "notes.md", and "data.md" isn't "a.md".
  const longestFirst = present.toSorted((one, other) => other.name.length - one.name.length);
  for (const line of text.toLowerCase().split('\n').reverse()) {
    let left = line;
    const named = longestFirst.filter((entry) => {
      const name = entry.name.toLowerCase();
      const place = left.indexOf(name);
      const isWhole = place >= 0 && !/[\p{L}\p{N}_-]$/u.test(left.slice(0, place));
      if (isWhole) left = left.replaceAll(name, '\n');
      return isWhole;
    });
    if (named.length > 0) return named;
  }
  const seen = file ? files.find(file) : undefined;
  // Users look at files of other folders, too, but the agent works in this one.
  const isInFolder = seen && isWithin(session.havlund_path, seen.path_display);
  return isInFolder && isFile(seen) ? [seen] : [];
}

function isFile(entry: StoredEntry): boolean {
  return entry['.tag'] === 'file';
}
