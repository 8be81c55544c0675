import type { Project } from '../../workspace/projects.ts';
import { readLength } from './answer-length.ts';
import { type Aspect, readTask, type Task, verbs, withoutRole } from './read-task.ts';

/** What the instructions of an agent say that changes its answers. */
export interface Rules {
  task: string;
  mostLines: number;
  alsoTell: readonly Aspect[];
  /** "Put the risks first" */
  first: readonly Aspect[];
  /** Projects to which the agent keeps, unless its task names some. */
  only: readonly Project[];
  /** "Leave out Atlas", "don’t mention risks" */
  leftOut: Pick<Task, 'projects' | 'aspects'>;
}

const usualLines = 8;
/** Whatever is longer than these lines brings its own text along. */
const mostOrders = 12;

/** People write the instructions anew as they like: without a heading, their beginning is the task. */
export function readRules(instructions: string, wish: string): Rules {
  const lines = instructions.split('\n').map((line) => line.trim());
  const heading = lines.findIndex((line) => /^#+ task\b/i.test(line));
  const [start = wish, ...further] = sectionOf(lines.slice(heading + 1)).slice(0, mostOrders);
  const orders = further
    .filter((line) => verbs.has(wordOf(line)) || (heading >= 0 && marker.test(line)))
    .map(withoutMarker)
    .filter((line) => !isRule(line));
  const own = withoutRole(start) || (orders.length > 0 ? '' : start);
  // "Please do this every week:" only leads to what is to be done.
  const isLead = orders.length > 0 && /:$/.test(own) && !isAboutProjects(own);
  const task = [isLead ? '' : own, ...orders].filter(Boolean).join('. ');
  const listed = lines.filter((line) => line.startsWith('- ')).map((line) => line.slice(2));
  const rules = [...new Set([...further.map(withoutMarker).filter(isRule), ...listed])];
  const lengths = rules.flatMap((rule) => readLength(rule) ?? []);
  const read = (pattern: RegExp) =>
    rules.filter((rule) => pattern.test(rule)).map((rule) => readTask(rule));
  const leftOut = read(notWished);
  return {
    task,
    mostLines: lengths.at(-1) ?? usualLines,
    alsoTell: read(/^(?:also|add|include|mention|tell|list|show|what should the agent)\b/i).flatMap(
      ({ aspects }) => aspects,
    ),
    first: read(/\b(?:first|at the (?:top|beginning|start))\b/i).flatMap(({ aspects }) => aspects),
    only: read(/^only\b/i).flatMap(({ projects }) => projects),
    leftOut: {
      projects: leftOut.flatMap(({ projects }) => projects),
      aspects: leftOut.flatMap(({ aspects }) => aspects),
    },
  };
}

const marker = /^(?:\d+[.)]|[a-h]\)|[-*•]) /;

/** A line of a list without what it begins with. */
export const withoutMarker = (line: string) => line.replace(marker, '');

function isAboutProjects(text: string): boolean {
  const { projects, aspects } = readTask(text);
  return projects.length > 0 || aspects.some((aspect) => aspect !== 'news');
}

/** The lines up to the next heading. */
function sectionOf(lines: readonly string[]): string[] {
  const start = lines.findIndex((line) => line && !line.startsWith('#'));
  if (start < 0) return [];
  const end = lines.findIndex((line, index) => index > start && line.startsWith('#'));
  return lines.slice(start, end < 0 ? undefined : end).filter(Boolean);
}

const wordOf = (line: string) => /^\p{L}+/u.exec(line)?.[0].toLowerCase() ?? '';

/** Whether a sentence says how to do something, not what. */
export function isRule(sentence: string): boolean {
  return /^(?:please )?(?:keep|use|make|write (?:it|in)|answer|don[’']t|do not|never|always|only|also|leave out|skip|ignore|exclude|group|sort|order|begin|start with|end with|include|add|mention|name|at most|no more|put|format|show|limit|be|no)\b/i.test(
    sentence,
  );
}

const notWished =
  /^(?:please )?(?:leave out|skip|ignore|exclude|omit|drop|(?:don[’']t|do not|never|no need to) (?:include|list|mention|show|tell)|(?:no|not|nothing (?:about|on|from))\b(?! (?:more|longer)))/i;
