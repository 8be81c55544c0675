/*
 * Tables of wishes in English, French and Japanese hold the three readers to both answers. Near
 * misses matter as much as hits, since a new word in a shared list can turn a wish about content
 * into one about times.
 */
import { expect, test } from 'vitest';
import { asksForEarlier, isAboutAgent, isAboutRuns } from './is-about-runs.ts';

test.each([
  'Run it at 10 instead',
  'Please run it tomorrow',
  'Move it to 8:30 am',
  'Don’t run it on Mondays any more',
  'Pause the schedule',
  'Lance-le plutôt à 10 h',
  'Arrête de le lancer chaque lundi',
  '1月5日に実行して',
  'Monday instead',
  'Décale-le à 10 h',
  '時間を10時に変更して',
  'スケジュールを止めてください。',
  'What time does it run?',
  'Can it come at quarter to eight?',
  'I’m in Tokyo next month, so make it 8am Tokyo time',
  'Pause it until February',
  'Skip public holidays',
  'Mets-le en pause jusqu’en février',
  'Peux-tu le faire à 7 h 45 ?',
  '2月まで止めて',
  'À quelle heure s’exécute-t-il?',
  '何時に実行されますか？',
])('says when an agent runs: %s', (wish) => expect(isAboutRuns(wish)).toBe(true));

// "Leave out Friday’s meetings" fails because only further days or the end may follow a day, and
// "Pause after each paragraph" because "after" opens no span of time.
test.each([
  'Run it only for Atlas',
  'Don’t start with the news',
  'Move to 3 columns',
  'Mets les risques à la fin',
  '火曜日の会議も入れて',
  'Change the schedule overview to a table',
  'Leave out Friday’s meetings',
  'Pause after each paragraph',
  '実行計画をまとめて',
  'Pas de risques',
  'Atlasは除いて',
])('says what an agent does: %s', (wish) => expect(isAboutRuns(wish)).toBe(false));

// "Call" counts only before "it" or "the agent", so customers can still be called partners.
test.each([
  ['Publish it', true],
  ['Partage-le avec Lukas', true],
  ['Send it to Lukas as well', true],
  ['What can you do?', true],
  ['What about the risks?', false],
  ['Call the customers partners', false],
])('asks for what only its user can do: %s (%s)', (wish, asks) =>
  expect(isAboutAgent(wish)).toBe(asks),
);

// "damage" is not among the few words that may follow "undo".
test.each([
  ['Undo that.', true],
  ['Annule la dernière modification', true],
  ['元に戻してください', true],
  ['Undo the damage that late tasks do', false],
])('asks for an earlier version: %s (%s)', (wish, asks) => expect(asksForEarlier(wish)).toBe(asks));
