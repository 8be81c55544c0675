import { CloudFiles, type StoredEntry } from '../../files/cloud-files.ts';
import { folderOf, isWithin, keyOf, nameOf } from '../../files/stored-entry.ts';
import type { TaskMaker, Wish } from './task.ts';

/** "Delete Old notes.md" */
export const deleteFiles: TaskMaker = (wish) => {
  const { session, words } = wish;
  const lines = wish.text.split('\n');
  const place = lines.findIndex((text) => filesToDelete({ ...wish, text }));
  if (place < 0) return undefined;
  const [line = ''] = lines.splice(place, 1);
  const wanted = filesToDelete({ ...wish, text: line }) ?? [];
  const entries = changeDeletion(wanted, lines, wish);
  if (!entries?.length) {
    const look = { name: words.lookStep, steps: [] };
    return { parts: [look], answer: words.cannotDo, isRefused: true };
  }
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

function filesToDelete(wish: Wish): StoredEntry[] | undefined {
  const entries = meantFiles(wish);
  const withoutNames = entries.reduce(
    (left, { name }) => left.toLowerCase().replaceAll(name.toLowerCase(), '*'),
    wish.text,
  );
  return entries.length > 0 && isForWholeFiles.test(withoutNames) ? entries : undefined;
}

/**
 * What is to be deleted after the user has changed the plan, as by "No! Keep a.md, delete b.md". Undefined when
 * only a part of that is understood: it might be the part that spares a file.
 */
function changeDeletion(
  wanted: StoredEntry[],
  changes: readonly string[],
  wish: Wish,
): StoredEntry[] | undefined {
  let entries = wanted;
  for (const clause of changes.flatMap((change) => change.split(betweenClauses))) {
    const text = clause.replace(/^\W*(?:(?:no|and|but|then|please|also)\b\W*)*/i, '');
    if (!text || /^(?:thanks|thank you)\b/i.test(text)) continue;
    const named = namedFiles({ ...wish, text, file: undefined });
    const isNamed = ({ id }: StoredEntry) => named.some((entry) => entry.id === id);
    if (named.length > 0 && sparesFiles.test(text)) {
      entries = entries.filter((entry) => !isNamed(entry));
    } else {
      const isMore = /\b(?:also|too|as well)\b/i.test(clause);
      const others = filesToDelete({
        ...wish,
        text: text.replace(/,?\s+too\b/i, ''),
        file: undefined,
      });
      if (!others) return undefined;
      entries = isMore ? [...entries.filter((entry) => !isNamed(entry)), ...others] : others;
    }
  }
  return entries;
}

const sparesFiles =
  /^(?:keep|leave|spare|don[’']t (?:delete|remove)|do not (?:delete|remove)|not)\b/i;
const betweenClauses =
  /[;!]\s+|(?:,|\.|\s+and|\s+but)\s+(?=(?:(?:and|but|then|also|please)\s+)*(?:keep|leave|spare|don[’']t|do not|not|delete|remove)\b)/i;

const filler = String.raw`(?:(?:the|this|both|all|my|our|of|files?|documents?|les?|fichiers?)\b\s*)*`;
const oneName = String.raw`${filler}["“«'‘]?\s*\*["”»'’]?`;

/** What may follow the names: "Delete January if it is empty" and "Delete the January receipts" mean something else. */
const end = String.raw`(?:\s+(?:please|too|now|instead|as well|for good|(?:in|from) (?:the|this|my|our) folder))*\s*(?:$|[.,;!?](?!.*(?:\*|\b(?:if|unless|except|but)\b)))`;

/**
 * With "*" for each name, which may hold any words. "Remove the last line from Notes.md" and "Remove this
 * paragraph" ask for a change, and "Delete a.md but not b.md" must not delete both.
 */
const isForWholeFiles = new RegExp(
  String.raw`^\W*(?:please\s+)?(?:delete|remove)\s+(?:${oneName}(?:(?:[\s,;&、と]|\b(?:and|et)\b)+${oneName})*${end}|${filler}$)`,
  'im',
);

/** What the agent can't do, or not to these files: nothing is done, and least of all written. */
export const changeNothing: TaskMaker = (wish) => {
  const { text, ownWords, session, words } = wish;
  const wantsBack = asksToUndo.test(text) || asksToUndo.test(ownWords);
  const isAboutFiles = asksForFiles.test(text);
  const isNaming = namedFiles({ ...wish, file: undefined }).length > 0;
  if (
    !wantsBack &&
    !isAboutFiles &&
    !isBeyondAgent.test(text) &&
    !((isNaming || isRemark.test(text)) && !asksForText.test(text))
  ) {
    return undefined;
  }
  const look = {
    name: words.lookStep,
    steps: [{ does: 'list' as const, folder: session.havlund_path }],
  };
  const reason = isAboutFiles && !isNaming ? words.foundNone : words.cannotDo;
  return { parts: [look], answer: wantsBack ? words.takeBack : reason, isRefused: true };
};

const asksToUndo =
  /^\W*(?:please\s+)?(?:undo|revert|restore|go back|(?:take|put|bring)\b.*\bback)\b|^\s*(?:annule|restaure|rétabli)|元に戻/i;

const asksForFiles =
  /^\W*(?:please\s+)?(?:delete|remove|rename|move|replace|shorten|leave out|(?:make|turn|rewrite|change) (?:it|this|that))\b/i;

const verbsBeyondAgent = [
  ...[
    'add up',
    'back ?up',
    'calculate',
    'check(?! ?list)',
    'clean',
    'clear',
    'combine',
    'compare',
    'compute',
  ],
  ...[
    'convert',
    'copy(?! for)',
    'count',
    'duplicate',
    'empty',
    'erase',
    'export',
    'extract',
    'fix',
    'get rid',
    'help',
  ],
  ...[
    'import',
    'keep',
    'merge',
    'print',
    'put',
    'scan',
    'send',
    'sort',
    'split',
    'sum up',
    'throw',
    'translate',
  ],
  ...[
    'trash',
    'wait',
    'zip',
    'tidy up',
    String.raw`organi[sz]e\b.*\b(?:but|by|except|leave|only|without)`,
  ],
  String.raw`(?:add|create|make)\s+(?:(?:an?|the|new|some|\d+)\s+)*(?:sub)?folders?`,
];
const isBeyondAgent = new RegExp(
  String.raw`^\W*(?:please\s+)?(?:(?:${verbsBeyondAgent.join('|')})\b|(?:don[’']t|do not|never)\b(?! forget\b))`,
  'i',
);

/** "Go ahead, but keep the notes" and "Start over" are about what was said before. */
const isRemark =
  /^\W*(?:yes|no|ok(?:ay)?|sure|go ahead|go on|start|execute|stop|continue|wait|again|try)\b/i;

/** "Write a report about Notes.md" */
const asksForText =
  /\b(?:write|create|prepare|draft|outline|compose|plan|report|overview|update|summary|list|table|e-?mail|letter|document)\b/i;

/** "Rename a.md to b.md, please" */
const afterNewName = /(?:,?\s+please|(?:,|(?<=\.\w+["”»]?))\s+(?:now|thanks|thank you))[\s.!]*$/i;

/** "Rename Notes.md to Decisions.md" */
export const renameFile: TaskMaker = (wish) => {
  const { text, words, context } = wish;
  const [, oldName = '', newName = ''] =
    /\brename\b(.+)\b(?:to|into|as)\s+["“«]?([^"”»/\n]+?)["”».!]*$/is.exec(
      text.replace(afterNewName, ''),
    ) ?? [];
  // "Rename a.md to b.md and delete c.md" gives no file such a name.
  if (!newName || /\.\w+,?\s+(?:and|then|but)\b/i.test(newName)) return undefined;
  const isForSeenFile = /^\W*(?:it|(?:this|that|the)(?: (?:file|document|one))?)\W*$/i.test(
    oldName,
  );
  const file = isForSeenFile ? wish.file : undefined;
  const [entry, ...others] = namedFiles({ ...wish, text: oldName, file });
  if (!entry || others.length > 0) return undefined;
  const extension = /\.\w+$/.exec(entry.name)?.[0] ?? '';
  const from = entry.path_display;
  const wanted = `${folderOf(from)}/${/\.\w+$/.test(newName) ? newName : newName + extension}`;
  // Its own name may be spelled otherwise, and that of another file stays with that one.
  const to =
    keyOf(wanted) === keyOf(from) ? wanted : new CloudFiles(context.store).freePath(wanted);
  const name = nameOf(to);
  return {
    parts: [{ name: words.renameStep(entry.name, name), steps: [{ does: 'move', from, to }] }],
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
      const isNamed = hasWholeName(left, name);
      if (isNamed) left = left.replaceAll(name, '\n');
      return isNamed;
    });
    if (named.length > 0) return named;
  }
  // Who names a file that isn't here doesn't mean the one before their eyes.
  const seen = file && !namesFile.test(text) ? files.find(file) : undefined;
  // Users look at files of other folders, too, but the agent works in this one.
  const isInFolder = seen && isWithin(session.havlund_path, seen.path_display);
  return isInFolder && isFile(seen) ? [seen] : [];
}

/** The same for wishes that are about the folder unless they say "this file". */
export function meantFiles(wish: Wish): StoredEntry[] {
  const isForSeenFile = /\b(?:this|the) (?:file|document)\b/i.test(wish.text);
  return namedFiles(isForSeenFile ? wish : { ...wish, file: undefined });
}

const namesFile =
  /[^\s.]\.(?:csv|docx?|eml|gif|heic|html?|jpe?g|md|mp[34]|pdf|png|pptx?|tiff?|txt|wav|xlsx?|zip)(?!\w)/i;

/** "receipt 10.pdf" names neither "receipt 1" nor "receipt", and "a.md.bak" isn't "a.md". */
function hasWholeName(text: string, name: string): boolean {
  const hasExtension = /\.\w+$/.test(name);
  for (let place = text.indexOf(name); place >= 0; place = text.indexOf(name, place + 1)) {
    const rest = text.slice(place + name.length);
    const goesOn =
      /^(?:[\p{Script=Latin}\p{N}_]|[.-][\p{L}\p{N}])/u.test(rest) ||
      (!hasExtension && /^ [^\s,;]*\.\w/.test(rest));
    if (!goesOn && !/[\p{L}\p{N}_-]$/u.test(text.slice(0, place))) return true;
  }
  return false;
}

function isFile(entry: StoredEntry): boolean {
  return entry['.tag'] === 'file';
}
