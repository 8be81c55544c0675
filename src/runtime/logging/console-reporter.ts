/*
 * Turns log lines of consola into calls of the console. A line within the threshold gets a label
 * and the local time, is laid out either plain or with styles, and goes to the console method that
 * fits its level. Lower levels are more urgent, so both the threshold and the choice of the method
 * compare numbers.
 */
import type { ConsolaReporter, LogObject } from 'consola/core';
import { isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { localIsoTimestamp } from '#runtime/local-iso-timestamp.ts';
import { logLevels } from './log-levels.ts';

/** Prints lines up to the threshold on the console of this process. */
export function consoleReporter(threshold: number): ConsolaReporter {
  return {
    log(line) {
      if (line.level > threshold) return;
      // Tag "search" and type "warn" give "search:warn". A missing tag or the type "log" leaves no
      // stray colon.
      const label = [line.tag, line.type === 'log' ? '' : line.type].filter(Boolean).join(':');
      const print = isEmbeddedDesktopExperience() ? printPlain : printStyled;
      writeToConsole(outputOf(line.level), ...print(line, localIsoTimestamp(), label));
    },
  };
}

type ConsoleOutput = 'error' | 'warn' | 'log' | 'debug';

/** Also where the console was redirected into a logger, which would come back here. */
export function writeToConsole(output: ConsoleOutput, ...values: unknown[]): void {
  // When consola wraps the console, it keeps each original method under its name with "__" in
  // front. Calling the wrapped one would log the line again without end.
  const original: unknown = Reflect.get(console, `__${output}`);
  if (typeof original === 'function') original.apply(console, values);
  else console[output](...values);
}

/**
 * Level 0 goes to "error", 1 to "warn", 2 and 3 to "log", and from 4 on to "debug".
 */
function outputOf(level: number): ConsoleOutput {
  if (level < logLevels.warn) return 'error';
  if (level === logLevels.warn) return 'warn';
  return level >= logLevels.debug ? 'debug' : 'log';
}

/**
 * A string is joined to the prefix because the console reads placeholders such as "%d" only in its
 * first argument.
 */
function printPlain({ args }: LogObject, time: string, label: string): unknown[] {
  const [first, ...rest] = args;
  return typeof first === 'string'
    ? [`${time} ${label} ${first}`, ...rest]
    : [time, label, ...args];
}

/** With styles, which developer tools draw and terminals leave out. */
function printStyled({ args, type, level }: LogObject, time: string, label: string): unknown[] {
  // Success shares level 3 with info, so its type has to be asked before the table of levels.
  const color = type === 'success' ? '#2ecc71' : (colors[level] ?? '#7f8c8d');
  const chip = `font-weight: bold; padding: 2px 0.5em; margin-right: 0.25em; border-radius: 0.5em; border: 1px solid ${color}`;
  const badge = `font-weight: bold; padding: 2px 0.5em; border-radius: 0.5em; color: white; background: ${color}`;
  const [first, ...rest] = args;
  // Each "%c" takes one of the following values, so the styles must come before the caller's own.
  // The empty one resets the style for the message.
  return typeof first === 'string'
    ? [`%c${time} %c${label}%c ${first}`, chip, badge, '', ...rest]
    : [`%c${time} %c${label}`, chip, badge, ...args];
}

/**
 * By level. Those that aren't here, such as 2 and 4, get the gray.
 */
const colors: Record<number, string> = { 0: '#c0392b', 1: '#f39c12', 3: '#00BCD4' };
