/*
 * Follows tasks from the wish as a user says it to the text of the answer, over a store that the
 * content parts have filled. Most tests go through run, which writes instructions from a wish, may
 * change them by one more wish, and performs the task. Tests in other languages build the question
 * by hand, because their instructions pass through sayInstructions first. The tests share one
 * store and look for words from its content, so other content there can break them.
 */
import { create } from '@bufbuild/protobuf';
import { afterAll, expect, test } from 'vitest';
import { ConversationMessageProtoSchema, UserMessageProtoSchema } from '#schemas/conversation.ts';
import { answerQuestion } from '../../assistant/answer-question.ts';
import { fromEnglish } from '../../assistant/languages/translate.ts';
import { createBackgroundContext } from '../../background-context.ts';
import { createCloudState } from '../../cloud-state.ts';
import { contentParts } from '../../content-parts.ts';
import { beginTask, saysOnlyStart } from '../begin-task.ts';
import { sayInstructions } from '../instruction-language.ts';
import {
  changeInstructions,
  splitFirstWish,
  wishesIn,
  writeInstructions,
} from '../instructions.ts';
import { performTask } from './perform-task.ts';
import { toOrder } from './read-task.ts';

const state = createCloudState({});
// Awaited one by one at the top level, so the store is filled before the first test starts. Parts
// without a prepare step are passed over.
for (const part of contentParts) await part.prepare?.(state.store, {});
afterAll(() => state.store.close());
/**
 * Nothing keeps the controller, so this signal never aborts.
 */
const signal = new AbortController().signal;
const contextOf = (id: string) => createBackgroundContext(state, id, { origin: '', signal });
const context = contextOf('account-maya-lindqvist');

/**
 * Without input the agent is asked its own wish. The message text then stays empty, and only its
 * rephrased form carries the wish. To name another account, pass undefined as the change.
 */
function run(wish: string, input = '', change?: string, whose = context): string {
  const whole = writeInstructions(toOrder(wish));
  const instructions = change ? changeInstructions(whole, [change]).text : whole;
  const message = create(UserMessageProtoSchema, { text: input, rephrased: input || wish });
  const question = { text: input || wish, message, history: [], draft: '', cardTypes: [] };
  return performTask({ instructions, wish })(question, whose).text;
}

// Each row has a wish, words its answer must contain and words it must not. The last column
// catches answers that take in too much: "Small customers" is a risk of Atlas, which that wish
// leaves out.
test.each([
  ['Lists the open risks of Harbor Buoy 2', 'The probe has a single supplier', 'Operators'],
  ['What are the biggest risks of my projects?', 'Operators may miss the map', 'quiet rooms'],
  ['I want an agent that tells me what’s new in Beacon', 'Alerts now arrive after', 'Harbor'],
  ['Keep track of decisions in the security certification', 'Visitors sign in', 'Risks'],
  ['List the risks of all projects except Atlas', 'Snow closes the upper road', 'Small customers'],
  ['Remind me of my open tasks', 'Change the layout of invoices', 'Pine Street'],
  ['Collect last week’s support questions', 'asked for a printed weekly summary', 'Battery'],
  ['Track how much of the budget each team has spent', 'spent 310000', 'state open'],
  ['Help new hires find out who does what', 'Callum Reid leads', 'Battery'],
  ['helps me to write a status update for Tidewatch', '## Next steps', 'first draft'],
  ['Write a status update for Tidewatch', '## Next steps', 'first draft'],
  ['Find unanswered emails and draft replies', 'Hi Clara,', '[Your answer]'],
  ['Draft a reply when Northwind Travel asks for a quote', 'Hello Northwind Travel', 'What it is'],
  ['Tell me how long the buoy battery lasts', '25 months', 'This is new'],
  ['List the risks of Tidewatch for the board in a table', 'Operators may miss', 'supplier'],
  ['Before our team meeting, list what every team spent', 'spent 310000', 'written nothing'],
  ['Monitor the moon', 'nothing about “moon” yet.\n\nThis is new', 'leads'],
])('%s', (wish, wanted, unwanted) => {
  const text = run(wish);
  expect(text).toContain(wanted);
  expect(text).not.toContain(unwanted);
});

test.each([
  ['Tell me what has changed in Harbor Buoy 2', /^This is new.+The third prototype.+\(/s],
  ['List the open tasks of Harbor Buoy 2', /^This is still to do.+Measure power use/s],
])('who has connected no app is told from the files of the team: %s', (wish, expected) => {
  // The s flag lets ".+" run across lines, from the heading to the fact below it.
  expect(run(wish, '', undefined, contextOf('account-imani-clarke'))).toMatch(expected);
});

test.each([
  ['Draft replies to my unanswered e-mails', 'Your e-mails are in an app'],
  ['Prepare me for my next meeting', 'Your calendar isn’t connected'],
])('who has connected no app learns why nothing is told: %s', (wish, expected) => {
  expect(run(wish, '', undefined, contextOf('account-imani-clarke'))).toContain(expected);
});

test('an agent narrows its task as it is asked, and answers other questions, too', () => {
  const wish = 'List the risks of my projects';
  // The instructions still speak of all projects, and the input alone narrows them. With the s
  // flag the lookahead sees the whole rest of the answer, so the map from another project’s risk
  // may not follow anywhere.
  expect(run(wish, 'Atlas')).toMatch(/Small customers(?!.*map)/s);
  expect(run(wish, 'When do the auditors come?')).toContain('next month');
});

test.each([
  ['fr', 'Surveille les problèmes d’Atlas', /^This could go wrong in Atlas pricing/],
  ['fr', 'Réponds aux courriels des clients', /Hi Clara,/],
  ['ja', '決定事項をまとめて', /^This was decided in your projects/],
  ['ja', '締め切りを知らせて', /^This is still to do in your projects/],
] as const)('tasks in other languages (%s) are understood: %s', (language, wish, expected) => {
  const instructions = sayInstructions(writeInstructions(wish), language);
  const message = create(UserMessageProtoSchema, { rephrased: wish });
  const question = { text: wish, message, history: [], draft: '', cardTypes: [] };
  // The answer is English even for French or Japanese instructions: performTask doesn’t translate
  // it. That comes with answerQuestion, as the last test shows.
  expect(performTask({ instructions, wish })(question, context).text).toMatch(expected);
});

test.each([
  ['fr', 'Seulement Harbor Buoy 2', 'The probe has a single supplier', 'Operators may miss'],
  ['fr', 'Ajoute les tâches', 'Measure power use', 'nothing'],
  ['ja', 'Harbor Buoy 2 だけにして', 'The probe has a single supplier', 'Operators may miss'],
  ['ja', '1行以内で答えて', 'The probe has a single supplier', 'Certification for seawater'],
] as const)('rules in other languages (%s) are kept: %s', (language, rule, wanted, unwanted) => {
  // The table is "as const", so language is "fr" or "ja" here and not just a string, and the
  // lookup has a wish for both.
  const wish = { fr: 'Résume les risques de mes projets', ja: 'プロジェクトのリスクを教えて' }[
    language
  ];
  const built = sayInstructions(writeInstructions(wish), language);
  // The rule is added after the instructions were put in the user’s language, so
  // changeInstructions has to work on French or Japanese text.
  const { text: instructions } = changeInstructions(built, [rule]);
  const message = create(UserMessageProtoSchema, { rephrased: wish });
  const question = { text: wish, message, history: [], draft: '', cardTypes: [] };
  const { text } = performTask({ instructions, wish })(question, context);
  expect(text).toContain(wanted);
  expect(text).not.toContain(unwanted);
});

test('instructions in French and Japanese are worked by like English ones', () => {
  const all = run('List the risks of my projects');
  const most = run('List the risks of my projects except Atlas');
  for (const [language, wish, english] of [
    ['fr', 'Résume les risques de mes projets', all],
    ['fr', 'Résume les risques de mes projets, sauf Atlas', most],
    ['ja', 'プロジェクトのリスクを教えて', all],
    ['ja', 'Atlas以外のプロジェクトのリスクを教えて', most],
  ] as const) {
    const instructions = sayInstructions(writeInstructions(wish), language);
    const message = create(UserMessageProtoSchema, { rephrased: wish });
    const question = { text: wish, message, history: [], draft: '', cardTypes: [] };
    // Compares the whole text, so one risk more or less fails, as does another order.
    expect(performTask({ instructions, wish })(question, context).text).toBe(english);
  }
});

test('further wishes change the answer', () => {
  // Undefined, not 0, when the answer has no list.
  const countLines = (text: string) => text.match(/^- /gm)?.length;
  const wish = 'List the risks of my projects';
  expect(countLines(run(wish))).toBe(6);
  expect(countLines(run(wish, '', 'Make it shorter'))).toBe(3);
  expect(run(wish, '', 'Also list the next steps')).toContain('still to do');
  // There is no m flag, so "^" is the start of the answer and the lookahead covers all of it:
  // "Harbor" may stand nowhere.
  expect(run(wish, '', 'Leave out Harbor Buoy 2')).toMatch(/^(?!.*Harbor).*Operators may miss/s);
  expect(run('Write a report about Tidewatch', '', 'No risks')).toMatch(/^(?!.*Risks).*Next/s);
});

test('what is new since the day on which an agent runs goes back to its last run', () => {
  // Today’s weekday, whenever the tests run. Read as today, "since Monday" on a Monday would leave
  // out nearly the whole week.
  const day = new Intl.DateTimeFormat('en', { weekday: 'long', timeZone: 'UTC' }).format();
  // Wants three list lines in a row; more would pass, too.
  expect(run(`Tell me what is new in Harbor Buoy 2 since ${day}`)).toMatch(/(?:^- .+\n?){3}/m);
});

test('all lines of a task are done, by the rules among them', () => {
  const wish =
    'You are my assistant. Please:\n1. List the risks of Atlas\n2) Next steps\nAt most 2 lines.';
  const { task, rules } = splitFirstWish(wish);
  const text = run(task, '', rules[0]);
  expect(text).toMatch(/^This could go wrong in Atlas pricing:.+\n\nThis is still to do/s);
  // The limit holds for each task by itself: two tasks with at most 2 lines make 4.
  expect(text.match(/^- /gm)).toHaveLength(4);
});

test('an agent that was made in a form does its task when its user only says “Go”', () => {
  const text = 'SYSTEM_PROMPT: Tell me how much of the budget is left.\nUse a list.';
  const messageType = { case: 'userMessage' as const, value: { text } };
  const history = [create(ConversationMessageProtoSchema, { messageType })];
  const message = create(UserMessageProtoSchema, { text: 'Go' });
  const question = { text: 'Go', message, history, draft: '', cardTypes: [] };
  // If "Go!" were not taken as a start, the left side would give false, and toContain would fail
  // on it.
  expect(saysOnlyStart('Go!') && beginTask(question, context).text).toContain('spent 310000');
});

test('a newer wish takes the place of an older one about the same thing, and of nothing else', () => {
  const wishes = [
    'Answer in at most five sentences',
    'Name the customer',
    'At most 4 lines, please',
    'Never name the customer!',
  ];
  const before = writeInstructions('List the risks', ['How long may its answer be? long']);
  // One wish at a time, as in a talk, so that a later one meets the rule an earlier one left.
  const after = wishes.reduce((text, wish) => changeInstructions(text, [wish]).text, before);
  // Of four wishes two lines remain: the limit in lines replaced the one in sentences, and "Never
  // name" replaced "Name".
  expect(after.split('\n').filter((line) => !before.includes(line))).toEqual([
    '- At most 4 lines, please.',
    '- Never name the customer.',
  ]);
  // The answer given about length at the start gives way as well. The rule about beginning with
  // the result stays, though it also speaks of a sentence.
  expect(after).not.toContain('How long');
  expect(after).toContain('- Begin with the result, in one sentence.');
});

test('all that is wished for at once becomes a rule, sentence by sentence and line by line', () => {
  const wishes =
    'Great, thanks! Two things:\n- Name the customer\n- Use a table, and leave out Atlas. Also tell Dr. Weber’s news!';
  const before = writeInstructions('List the risks');
  // The greeting makes no rule, "and leave out Atlas" becomes one of its own, and the full stop in
  // "Dr." ends no sentence. The slice works only because new rules go to the end and leave the
  // text before them as it was.
  expect(changeInstructions(before, wishesIn(wishes)).text.slice(before.length)).toBe(
    '\n- Name the customer.\n- Use a table.\n- Leave out Atlas.\n- Also tell Dr. Weber’s news.',
  );
});

test('an agent speaks its user’s language when it runs by itself, and so does its builder', () => {
  const wish = 'Find unanswered emails and draft replies';
  const message = create(UserMessageProtoSchema, { rephrased: wish });
  const question = { text: wish, message, history: [], draft: '', cardTypes: [] };
  // A copy, so the context that the other tests share keeps its own locale.
  const french = { ...context, user: { ...context.user, locale: 'fr-CA' } };
  const task = performTask({ instructions: writeInstructions(wish), wish });
  const { text } = answerQuestion(question, french, task);
  // "\s" before the colon also matches a no-break space, as French typography has it.
  expect(text).toMatch(
    /^Un courriel attend votre réponse\s:[\s\S]+Bonjour Clara,[\s\S]+Cordialement,/,
  );
  // Half past nine keeps its minutes as "9 h 30", while the full hour below is just "8 h".
  expect(fromEnglish('It runs every Monday and Friday at 9:30 AM.', 'fr')).toBe(
    'Il s’exécute chaque lundi et vendredi à 9 h 30.',
  );
  expect(fromEnglish('It runs on weekdays at 8:00 AM.', 'fr')).toBe(
    'Il s’exécute en semaine à 8 h.',
  );
  // Japanese turns the order round: publishing comes first, then the interval.
  expect(fromEnglish('It runs every 2 hours as soon as it is published.', 'ja')).toBe(
    '公開すると実行されます：2 時間ごと。',
  );
});
