/*
 * Turns certain phrases in a prompt into fixed lists of steps, and reads from a prompt whether the
 * agent has to ask for consent. `specialSteps` tries the table `specials`, whose makers build the
 * steps from the match and the folder. The consent functions work on the text alone and keep no
 * state.
 */
import type { UserInputQuestion } from '#api/cowork-protocol/agent-requests.ts';
import type { Consent, ItemFields, Step } from './steps.ts';

/**
 * What tests and developers want to see, by words in a prompt. The README of the cloud lists them. Undefined
 * for all other prompts.
 */
export function specialSteps(prompt: string, folder: string): Step[] | undefined {
  // The first pattern that matches wins, so the order of the table decides when a prompt holds two
  // phrases. The patterns have no `g` flag; with one, `exec` would remember its last position and
  // could miss the next prompt.
  for (const [pattern, make] of specials) {
    const match = pattern.exec(prompt);
    if (match) return make(match, folder);
  }
  return undefined;
}

/** "Ask before running commands and changing files", perhaps "with hidden characters" or "with a blank". */
export function wantedConsent(prompt: string, kind: 'running' | 'changing'): Consent | undefined {
  // One sentence can ask for both kinds: "Ask before running commands and changing files" matches
  // either pattern. The dot stops at a line break, so the phrase must stand on one line.
  const pattern =
    kind === 'running' ? /\bask before .*\brunning\b/i : /\bask before .*\bchanging\b/i;
  if (!pattern.test(prompt)) return undefined;
  return howOpenly(prompt);
}

/** The wish without what it says of consent: "Ask before changing files. Delete Notes.md" is about the notes. */
export function withoutConsents(prompt: string): string {
  // Cuts from "ask before", at the beginning of a line or after punctuation, through the next
  // punctuation, with an "and" or "then" that follows. "Ask before changing files. Delete
  // Notes.md" becomes "Delete Notes.md".
  const rest = prompt.replace(
    /(?<=^|[.!?:;,\n]\s*)(?:please\s+)?ask before\b[^.!?:;,\n]*(?:[.!?:;,]+|$)(?:\s*(?:and|then)\b)*\s*/gim,
    '',
  );
  // A prompt that is nothing but the request for consent stays as it is, so that the agent isn't
  // left with an empty wish.
  return rest.trim() || prompt;
}

function howOpenly(prompt: string): Consent {
  // Hidden characters win when a prompt mentions both.
  if (/\bhidden characters\b/i.test(prompt)) return 'hidden';
  return /\bwith a blank\b/i.test(prompt) ? 'blank' : 'asked';
}

/**
 * Makers are functions because `questions` and `everyKind` are declared further down: they are
 * read only when a prompt matches, not while the table is built. The count of items has at most
 * five digits, so "show 100000 items" doesn't match.
 */
const specials: readonly [RegExp, (match: RegExpExecArray, folder: string) => Step[]][] = [
  [
    /\bask me three questions\b/i,
    () => [
      { does: 'ask', questions },
      { does: 'say', text: 'Thank you. This is what I go by:\n\n{answers}' },
    ],
  ],
  [
    /\bask me for access\b/i,
    ({ input }, folder) => [
      { does: 'askForAccess', folder, consent: howOpenly(input) },
      { does: 'say', text: 'Thank you. Now I can look around.' },
    ],
  ],
  [
    /\bshow every kind of item\b/i,
    () => [
      { does: 'show', items: everyKind },
      { does: 'say', text: 'That was every kind of item.' },
    ],
  ],
  [
    /\bshow (\d{1,5}) items\b/i,
    ([, count]) => [
      { does: 'showMany', count: Number(count) },
      { does: 'say', text: `These were ${count} items.` },
    ],
  ],
  [
    /\bfail on purpose\b/i,
    () => [
      { does: 'think', text: 'This will not end well.' },
      { does: 'fail', message: 'The model is overloaded.' },
    ],
  ],
  [
    /\buse up your quota\b/i,
    () => [
      { does: 'think', text: 'This needs a lot of thought.' },
      { does: 'break', event: 'over_quota' },
    ],
  ],
  [
    /\bshut yourself down\b/i,
    () => [
      { does: 'think', text: 'This is the last thing that I think.' },
      { does: 'break', event: 'shutdown' },
    ],
  ],
];

/**
 * One question of each form: options alone, options with `isOther`, and `isOther` without options.
 */
const questions: UserInputQuestion[] = [
  {
    id: 'reader',
    question: 'Who is going to read it?',
    options: [
      { label: 'My team', description: 'They know the project' },
      { label: 'Customers', description: null },
    ],
    isOther: false,
  },
  {
    id: 'length',
    question: 'How long may it be?',
    options: [
      { label: 'One page', description: null },
      { label: 'As long as it takes', description: null },
    ],
    isOther: true,
  },
  { id: 'title', question: 'What is it called?', options: [], isOther: true },
];

const command = { cwd: '/', aggregatedOutput: '', durationMs: 40 } as const;
/**
 * Has to stand before `everyKind`, which spreads it as the module loads. The failed call there
 * sets `status` and `error` after the spread, since the later value wins.
 */
const call = { server: 'vesk', error: null, status: 'completed', durationMs: 1700 } as const;

const everyKind: ItemFields[] = [
  { type: 'reasoning', summary: ['Thinking in short'], content: [] },
  { type: 'reasoning', summary: [], content: ['Thinking at length,', 'in two parts'] },
  { type: 'commandExecution', ...command, command: 'date', status: 'completed', exitCode: 0 },
  {
    type: 'commandExecution',
    ...command,
    command: 'for file in *\ndo wc $file\ndone',
    status: 'failed',
    exitCode: 2,
  },
  {
    type: 'fileChange',
    changes: [
      { path: '/Notes.md', kind: { type: 'add' }, diff: '+New' },
      { path: '/Old notes.md', kind: { type: 'delete' }, diff: '-Old' },
    ],
    status: 'declined',
    streamingDiff: '',
  },
  { type: 'mcpToolCall', ...call, tool: 'search', arguments: { query: 'harbor' } },
  {
    type: 'mcpToolCall',
    ...call,
    tool: 'fetch',
    arguments: [],
    status: 'failed',
    error: { message: 'No such address' },
  },
  { type: 'dynamicToolCall', tool: 'clock' },
  ...(['spawnAgent', 'sendInput', 'resumeAgent', 'wait', 'closeAgent'] as const).map(
    (tool): ItemFields => ({
      type: 'collabAgentToolCall',
      tool,
      status: 'completed',
      prompt: tool === 'spawnAgent' ? 'Read the tables' : null,
      agentsStates: { 'agent-1': { status: 'running', message: 'Half of them are read' } },
    }),
  ),
  { type: 'webSearch', query: 'water quality in harbors' },
  { type: 'imageView', path: '/Projects/Harbor Buoy 2/Site photo.png' },
  { type: 'imageGeneration', revisedPrompt: 'A yellow buoy at sunrise', result: 'buoy.png' },
  { type: 'enteredReviewMode', review: 'Reading my own work again' },
  { type: 'exitedReviewMode', review: 'Nothing to correct' },
  { type: 'contextCompaction' },
];
