import { foldText } from '../matching/folded-text.ts';
import { tokenizeForMatch } from '../matching/fuzzy-words.ts';
import type { CalendarEvent, ResultType, SectionId, TypeaheadResult } from '../model.ts';
import { nameOfRow } from '../row-rules.ts';

const sectionScores: Readonly<Record<SectionId, number>> = {
  'get-started': 100,
  'keep-exploring': 100,
  recent: 90,
  'dynamic-suggestions': 85,
  ask: 80,
  find: 70,
  pickBackUp: 70,
  'ask-vesk': 50,
  'draft-from-template': 50,
  recommended: 50,
  suggested: 50,
  'draft-from-tone': 40,
  'draft-from-source': 30,
  organize: 30,
  create: 1,
};
/** Whoever types something is more likely to look for it than to ask. */
const findScoreOfQuery = 90;

export function scoreSections(rows: readonly TypeaheadResult[], query: string): TypeaheadResult[] {
  return rows.map((row) => {
    const { sectionId } = row;
    const isAsked = sectionId === 'find' && query;
    const score = sectionId ? sectionScores[sectionId] : 0;
    return { ...row, sectionScore: isAsked ? findScoreOfQuery : score };
  });
}

/** Among rows whose scores are both infinite, or equal by chance. Sources answer in any order. */
const typeOrder: readonly ResultType[] = [
  'math-calculation',
  'search-filter',
  'url-shortcut',
  'calendar-event',
  'ui-element',
  'previous-query',
  'recent-chat',
];

type Compare = (a: TypeaheadResult, b: TypeaheadResult) => number;

/** Puts the best row of the first section first. */
export function compareInSections(query: string): Compare {
  const compare = compareRows(query);
  return (a, b) => b.sectionScore - a.sectionScore || compare(a, b);
}

export function compareScores(a: TypeaheadResult, b: TypeaheadResult): number {
  if (a.score !== b.score) return b.score - a.score;
  return rankOfType(a) - rankOfType(b);
}

/**
 * Puts the best row first. Whoever types a whole title means that thing, however often they have opened others, and
 * whoever types a number, such as that of a task, means what has it: only rows with a fixed place stand before these.
 */
export function compareRows(query: string): Compare {
  const typed = foldText(query.trim());
  if (!typed) return compareScores;
  const typedWords = /\p{N}/u.test(typed) ? tokenizeForMatch(typed) : [];
  const known = new Map<TypeaheadResult, number>();
  const rankOf = (row: TypeaheadResult) => {
    if (row.score >= 1) return 3;
    const name = foldText(nameOfRow(row));
    if (name === typed) return 2;
    if (typedWords.length === 0) return 0;
    const words = new Set(tokenizeForMatch(name));
    return Number(typedWords.every((word) => words.has(word)));
  };
  const knownRankOf = (row: TypeaheadResult) => {
    const rank = known.get(row) ?? rankOf(row);
    known.set(row, rank);
    return rank;
  };
  return (a, b) => knownRankOf(b) - knownRankOf(a) || compareScores(a, b);
}

function rankOfType({ type }: TypeaheadResult): number {
  const rank = typeOrder.indexOf(type);
  return rank < 0 ? typeOrder.length : rank;
}

const hourMs = 3_600_000;

/**
 * Answers to exactly what is typed stand above all headings, and so does a meeting from an hour before
 * it starts until it ends. What somebody has noted for themselves alone is nothing to be opened.
 */
export function liftAnswers(rows: readonly TypeaheadResult[], now = Date.now()): TypeaheadResult[] {
  const isAnswer = (row: TypeaheadResult): boolean =>
    row.type === 'math-calculation' ||
    row.type === 'search-filter' ||
    (row.type === 'calendar-event' &&
      !row.result.allDay &&
      isWithOthers(row.result) &&
      row.result.startTime - now <= hourMs &&
      row.result.endTime > now);
  return [...rows.filter(isAnswer), ...rows.filter((row) => !isAnswer(row))];
}

function isWithOthers({ meetingUrl, attendees = [] }: CalendarEvent): boolean {
  return Boolean(meetingUrl) || attendees.length > 0;
}
