import type { Project } from '../../workspace/projects.ts';
import { readLength } from './answer-length.ts';
import { type Aspect, readTask, type Task } from './read-task.ts';

/** What the instructions of an agent say that changes its answers. */
export interface Rules {
  task: string;
  mostLines: number;
  alsoTell: readonly Aspect[];
  /** Projects to which the agent keeps, unless its task names some. */
  only: readonly Project[];
  /** "Leave out Atlas", "don’t mention risks" */
  leftOut: Pick<Task, 'projects' | 'aspects'>;
}

const usualLines = 8;

/** People write the instructions anew as they like: without a heading, their beginning is the task. */
export function readRules(instructions: string, wish: string): Rules {
  const lines = instructions.split('\n').map((line) => line.trim());
  const heading = lines.findIndex((line) => /^#+ task\b/i.test(line));
  const task = lines.slice(heading + 1).find((line) => line && !line.startsWith('#')) ?? wish;
  const rules = lines.filter((line) => line.startsWith('- ')).map((line) => line.slice(2));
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
    only: read(/^only\b/i).flatMap(({ projects }) => projects),
    leftOut: {
      projects: leftOut.flatMap(({ projects }) => projects),
      aspects: leftOut.flatMap(({ aspects }) => aspects),
    },
  };
}

const notWished =
  /^(?:please )?(?:leave out|skip|ignore|exclude|omit|drop|(?:don[’']t|do not|never|no need to) (?:include|list|mention|show|tell)|(?:no|not|nothing (?:about|on|from))\b(?! (?:more|longer)))/i;
