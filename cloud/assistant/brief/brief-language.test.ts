/*
 * Writes cards for six days of one sample account, sends them through inOwnLanguage and checks
 * that any text left without Japanese characters is a quote from the team's material. The
 * narrative takes the same path, and its warning must come out in Japanese after a blank line.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { projects } from '../../workspace/projects.ts';
import { openSampleCompany } from '../testing/talk.ts';
import { inOwnLanguage } from './brief-language.ts';
import { writeCards } from './write-cards.ts';
import { writeNarrative } from './write-narrative.ts';

let company: Awaited<ReturnType<typeof openSampleCompany>>;
beforeAll(async () => {
  company = await openSampleCompany();
});
afterAll(() => company.close());

it('a Japanese brief has English only in what it quotes', () => {
  const context = company.contextOf('account-haruka-ishida');
  const day = 24 * 60 * 60_000;
  // Each day has other cards.
  const cards = [0, 1, 2, 3, 4, 5].flatMap((days) =>
    writeCards(context, [], Date.now() + days * day),
  );
  const said = ['title', 'summary', 'reason', 'signal', 'timeAgo', 'description', 'highlightText'];
  const texts = [...cards, ...cards.flatMap(({ items }) => (Array.isArray(items) ? items : []))]
    .map((card) => inOwnLanguage(card, context))
    .flatMap((card) => said.flatMap((field) => card[field] ?? []));
  const quotes = JSON.stringify([projects, cards.flatMap((card) => card.items ?? [])]);
  // Names with a three-character ending, such as "plan.pdf", and titles ending in ": kickoff" may
  // stay as they are too.
  const isQuote = (text: string) =>
    quotes.includes(text) || /^(?:.+\.\w{3}|.+: kickoff)$/.test(text);
  // With no texts at all, the check below would pass without testing anything.
  expect(texts.length).toBeGreaterThan(20);
  expect(
    texts.filter((text) => !/[\u3040-\u30ff\u4e00-\u9fff]/.test(text) && !isQuote(text)),
  ).toEqual([]);
  expect(inOwnLanguage(writeNarrative(context, []), context)).toMatch(/\n\n注意点：/);
});
