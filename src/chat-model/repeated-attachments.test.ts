/*
 * Checks which attachments count as a question's own, and which of them go along with the next
 * question.
 */
import { expect, test } from 'vitest';
import type { ConversationMessage } from './conversation.ts';
import { attachmentsToRepeat, findOwnAttachments } from './repeated-attachments.ts';
import type { SourceDocument } from './source-document.ts';

/**
 * Transient documents stay known through questions that don't bring them; "plan" is forgotten
 * after one question without it, so it counts as own when attached again.
 */
const file = { uuid: 'file', transient: true };
const photo = { uuid: 'photo', transient: true };
const plan = { uuid: 'plan' };

const ask = (attachments: SourceDocument[], text = 'Why?'): ConversationMessage => ({
  id: '',
  status: 'success',
  messageType: { case: 'userMessage', value: { text, attachments } },
});

test.for<[what: string, questions: ConversationMessage[], own: SourceDocument[][]]>([
  [
    'files of earlier questions',
    [ask([file]), ask([file]), ask([]), ask([photo, file]), ask([file, photo])],
    [[file], [], [], [photo], []],
  ],
  ['what holds for the whole chat', [ask([plan]), ask([file, plan])], [[plan], [file]]],
  ['a document attached once more', [ask([plan]), ask([]), ask([plan])], [[plan], [], [plan]]],
  ['a question without words', [ask([file]), ask([file], '')], [[file], [file]]],
])('own attachments: %s', ([, questions, own]) => {
  expect(findOwnAttachments(questions)).toEqual(own);
});

test('of several versions of a file only the last one goes with the next question', () => {
  const versions = ['one', 'two', 'three'].map((uuid) => ({
    uuid,
    title: 'Plan.txt',
    transient: true,
  }));
  const [one, two, three] = versions as [SourceDocument, SourceDocument, SourceDocument];
  // It shares the title of the files, but its address is its key, so no version of the file
  // replaces it.
  const tab = { uuid: 'tab', title: 'Plan.txt', url: 'https://example.com', transient: true };
  // Read from the end: "plan" isn't transient and stays out, "two" takes the key "file Plan.txt",
  // and so "one" from the first question drops out. With "three" added, that key is taken from the
  // start and "two" goes as well.
  const questions = [ask([one, tab]), ask([two, one, tab]), ask([plan])];
  expect(attachmentsToRepeat(questions)).toEqual([two, tab]);
  expect(attachmentsToRepeat(questions, [three])).toEqual([tab]);
  // To compare the files of two folders, both are needed.
  expect(attachmentsToRepeat([ask([one, two]), ask([one, two])])).toEqual([one, two]);
});
