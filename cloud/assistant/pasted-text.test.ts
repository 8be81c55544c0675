/*
 * Pastes a mail or a log into a question and checks that the answer comes from it, or from the
 * team's documents where the paste doesn't help. The rows share one sample company, but each has
 * its own talk.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openSampleCompany, Talk } from './testing/talk.ts';

let company: Awaited<ReturnType<typeof openSampleCompany>>;
beforeAll(async () => {
  company = await openSampleCompany();
});
afterAll(() => company.close());

const mail = `From: Jonas Reiter <jonas@nordlicht.example>

Hello,
yesterday your shop charged my card twice for order 48213. My bank says the second charge is pending.
The delivery address is Hafenstrasse 12, Hamburg.`;
/**
 * With the question below the log, the first line is no question, so the last line is taken as
 * what is asked.
 */
const log = `08:11:02 ERROR gateway: upstream timed out for order 48213
08:12:44 ERROR billing: card declined for customer Nordlicht
08:13:00 INFO billing: refund sent to customer Alsterhaus`;
/**
 * The sender line and the greeting must not open the summary.
 */
const told = /^yesterday your shop charged my card twice for order 48213\. My bank says/;

it.each<[questions: string[], text: string | RegExp, cited: string[]]>([
  [[`Summarize this mail:\n\n${mail}`], told, []],
  [[`Résume ce courriel :\n${mail}`], told, []],
  [[`${log}\n\nWho got a refund?`], /^08:13:00 .+ Alsterhaus\.$/, []],
  [[`Which customer was declined?\n${log}`, 'And who got a refund?'], /Alsterhaus\.$/, []],
  [
    [`Summarize this mail:\n${mail}`, 'Who leads Atlas pricing?'],
    /^Oliver Ashworth leads/,
    ['Atlas pricing: plan'],
  ],
  [
    [`Summarize this mail:\n${mail}`, 'Who leads Atlas pricing?', 'What is the delivery address?'],
    'The delivery address is Hafenstrasse 12, Hamburg.',
    [],
  ],
  // Nothing in it answers that, but the team knows.
  [
    [`What was decided about Atlas pricing?\n${log}`.replaceAll('customer', 'client')],
    /Existing customers keep their price/,
    ['Atlas pricing: plan'],
  ],
])('answers from what was pasted into the question: %j', (questions, text, titles) => {
  const talk = new Talk(company.contextOf('account-maya-lindqvist'));
  // Questions run in order in one talk, so a later one can draw on an earlier paste; only the last
  // answer is checked.
  const answer = questions.map((question) => talk.ask(question)).at(-1);
  expect(answer?.text).toMatch(text);
  expect(answer?.cited?.map(({ title }) => title) ?? []).toEqual(titles);
});
