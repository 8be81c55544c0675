import { CloudFiles, type StoredEntry } from '../../files/cloud-files.ts';
import { extensionOf } from '../../files/media-types.ts';
import { nameOf } from '../../files/stored-entry.ts';
import { askAssistant } from '../ask-assistant.ts';
import { filesIn, isRewritable, isText, readText } from '../folder-contents.ts';
import type { CoworkSession } from '../sessions.ts';
import type { Step } from '../steps.ts';
import { namedFiles } from './named-files.ts';
import type { Task, TaskMaker, Wish } from './task.ts';

const mostRead = 6;

const asksForSummary =
  /\bsummar|\bsum up (?:the|this|these|all|my|our)?\b.*\b(?:folder|files|documents)\b/i;
const isAboutOther = /\bsummary (?:of|about|on) (?!.*\b(?:folder|files|documents)\b)/i;

/** Reads what is in the folder, or the files that are named, and writes it down in short. */
export const summarizeFolder: TaskMaker = (wish) => {
  const { text, session, context, words } = wish;
  const folder = session.havlund_path;
  const isForAll = namedFiles({ ...wish, file: undefined }).length === 0;
  if (!asksForSummary.test(text) || (isForAll && isAboutOther.test(text))) return undefined;
  const files = new CloudFiles(context.store);
  const entries = (files.list(folder) ?? []).filter(isText);
  const { text: summary, cited = [] } = askAssistant(
    text.replace(/\bsum up\b/i, 'Summarize'),
    context,
    { folder, ownWords: wish.ownWords },
  );
  const all = filesIn(folder, files).length;
  const isPart = isForAll && cited.length > 0 && cited.length < all;
  const end = isPart ? words.isPartOf(cited.length, all) : '';
  const read = entries
    .slice(0, mostRead)
    .map(({ path_display: path }): Step => ({ does: 'read', path }));
  const contents = `# ${words.summaryName}\n\n${summary}\n\n${end}`;
  const task = write(wish, `${words.summaryName}.md`, contents, [
    { name: words.readStep(read.length), steps: [{ does: 'list', folder }, ...read] },
  ]);
  return { ...task, answer: `${task.answer}\n\n${end}`.trimEnd() };
};

/** "Write a summary of Notes.md" and "Make a list of all receipts" must leave the notes alone. */
const asksForChange =
  /^\W*(?:please\s+)?(?:make(?!\s+(?:(?:me|us)\s+)?(?:an?|another|some)\b)|shorten|turn|add(?! up\b)|remove|leave out|replace|rewrite|change)\b/im;

/** "Make it shorter" and "Add a summary" are about what the agent has just written. */
const refersBack =
  /^\W*(?:please\s+)?(?:(?:make|turn|rewrite|change)\s+(?:it|this|that)\b|(?:shorten|add|remove|leave out|replace)\b)/i;

/** "Make Notes.md shorter" */
export const changeFile: TaskMaker = (wish) => {
  const { text, context, words, session } = wish;
  if (!asksForChange.test(text)) return undefined;
  const named = namedFiles(wish);
  const isAboutLast = named.length === 0 && refersBack.test(text);
  const entry = (isAboutLast ? namedFiles({ ...wish, file: session.lastFile }) : named).find(
    isText,
  );
  if (!entry) return undefined;
  // "Add Taxi.txt to Notes.md"
  if (named.length > 1) return undefined;
  const path = entry.path_display;
  const read: Task['parts'][number] = { name: words.readStep(1), steps: [{ does: 'read', path }] };
  if ((isTable(entry) && !replacesWords.test(text)) || !isRewritable(entry, context.store)) {
    return { parts: [read], answer: words.cannotDo, isRefused: true };
  }
  const before = readText(path, context.store);
  if (!before?.trim()) return undefined;
  const answer = askAssistant(withoutFile(text, entry.name), context, {
    draft: before,
    ownWords: wish.ownWords,
  });
  const { draft } = answer;
  // Without a draft, the answer says what could be done instead.
  if (!draft || draft === before) return { parts: [read], answer: answer.text };
  const write: Step = { does: 'write', path, contents: draft, knownRev: entry.rev };
  return {
    parts: [read, { name: words.changeStep(entry.name), steps: [write] }],
    answer: words.changed(entry.name),
  };
};

function isTable({ name }: StoredEntry): boolean {
  return extensionOf(name) === 'csv';
}

/** All else that is done to drafts would ruin a table, and a number is a part of other numbers and of dates. */
const replacesWords = /\b(?:replace|change)\s+["“]?\p{L}[^\d"”]*["”]?\s+(?:with|by|to)\s/iu;

/** "Add a date to Notes.md" becomes "Add a date", and "Make Notes.md shorter" becomes "Make it shorter". */
function withoutFile(text: string, name: string): string {
  const place = text.toLowerCase().indexOf(name.toLowerCase());
  if (place < 0) return text;
  const before = text.slice(0, place).replace(/["“«]\s*$/, '');
  const after = text.slice(place + name.length).replace(/^\s*["”»]/, '');
  const wish = before.replace(
    /\s+(?:in|to|from|of)\s+(?:(?:the|my|our)\s+)?(?:(?:file|document)\s+)?$/i,
    '',
  );
  return (wish === before ? `${before}it` : wish) + after;
}

/** Everything else that isn't a question becomes a new document. */
export const writeFile = (wish: Wish): Task => {
  const { text, ownWords, session, context, words } = wish;
  const folder = session.havlund_path;
  const topic = topicOf(session);
  const isAboutFolder = topic && isGeneral.test(text);
  const asked = isAboutFolder
    ? `${text.replace(/[.!]+$/, '')} about ${topic}`
    : // Without "about", it would be on whatever the team does.
      text.replace(/\b(report|overview|update|summary|newsletter) (?:of|on)\b/i, '$1 about');
  const { draft = '' } = askAssistant(asked, context, { draft: '', ownWords });
  const title = titleOf(ownWords);
  const [named] = /[\p{L}\p{N}_-]+\.(?:md|txt)\b/iu.exec(text) ?? [];
  const name = named ?? (/\.(?:md|txt)$/i.test(title) ? title : `${title}.md`);
  return write(wish, name, draft.replace(/^# An update$/m, `# ${title}`), [
    { name: words.lookStep, steps: [{ does: 'list', folder }] },
    { name: words.searchStep, steps: [{ does: 'search', query: isAboutFolder ? topic : title }] },
  ]);
};

/** "Write a status report", without a word about what. */
const isGeneral = /\b(?:report|update|overview|newsletter|status|briefing)\W*$/i;

/** The folder of a project is called like the project. */
export function topicOf({ havlund_path }: CoworkSession): string {
  const name = nameOf(havlund_path);
  return name.startsWith('temp_') ? '' : name;
}

/** "Write a report about the buoy." is called "Report about the buoy". */
function titleOf(wish: string): string {
  const [line = ''] = wish.split('\n');
  const subject = line
    .replace(/^\W*(?:please\s+)?(?:write|create|make|prepare|draft|plan|outline)\s+/i, '')
    .replace(/^\W*(?:écri|rédig|cré|prépar|fai|dress)\p{L}*\s+/iu, '')
    .replace(/^(?:me\s+)?(?:(?:an?|the|our|my|une?|le|la|les|notre|mon)\s+|l[’'])/i, '')
    .replace(/を(?:書|作|まとめ)\S*$/, '')
    .replace(/[.!?。]+$|[\\/:*?"<>|]/g, ' ')
    .trim();
  return subject.charAt(0).toUpperCase() + subject.slice(1, 60).trimEnd() || 'Notes';
}

function write(
  { session, context, words }: Wish,
  name: string,
  contents: string,
  before: Task['parts'],
): Task {
  const path = new CloudFiles(context.store).freePath(`${session.havlund_path}/${name}`);
  const isOpen = contents.includes('[');
  return {
    parts: [
      ...before,
      {
        name: words.writeStep(nameOf(path)),
        steps: [{ does: 'write', path, contents: `${contents.trim()}\n` }],
      },
    ],
    answer: [words.wrote(nameOf(path)), ...(isOpen ? [words.toFillIn] : firstLines(contents))].join(
      '\n\n',
    ),
  };
}

/** Some lines that say what it is about. */
function firstLines(contents: string): string[] {
  const lines = contents.split('\n').filter((line) => /^- /.test(line));
  return lines.length > 0 ? [lines.slice(0, 3).join('\n')] : [];
}
