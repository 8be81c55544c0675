/*
 * Tests the plain text functions around a draft, without any rendering: cleaning its links,
 * building the agent's payload, reading earlier drafts out of the messages, and laying a rewrite
 * over the old text. Most cases are tables of input and expected output.
 */
import { expect, it } from 'vitest';
import { cleanDraftLinks } from './clean-draft-links.ts';
import { overlayDraft } from './overlay-draft.ts';
import { readWrittenDrafts } from './read-written-drafts.ts';
import { createWritePayload } from './write-payload.ts';

// Undefined as the expected text falls to the parameter's default, the input itself: such rows say
// that links, task boxes, footnotes and placeholders like `[name]` stay untouched.
it.each([
  ['It is ready [1].', 'It is ready.'],
  ['It is ready [1][1], and blue [2][2].\n\n[1]: [1]\n[2]: 2', 'It is ready, and blue.\n'],
  ['Dear [name], see [the plan][1].\n\n[1]: https://example.com', undefined],
  ['- [ ] open\n- [x] done\n\n[link](https://example.com) and a[0] = 1', undefined],
  ['Text[^1]\n\n[^1]: A footnote', undefined],
])('cleans %j', (markdown, cleaned = markdown) => {
  expect(cleanDraftLinks(markdown)).toBe(cleaned);
});

it('tells the writing assistant what a custom template and tone say', () => {
  const templates = [{ id: 'own', name: 'Letter', templateContent: '# Dear' }];
  const voices = [
    { id: 'calm', name: 'Calm', redraftedSamples: [{ contentType: 'a', text: 'Hm.' }] },
  ];
  // The cast lets the entries leave out fields that these checks don't need.
  const lists = { templates, voices } as never;
  expect(createWritePayload({ templateId: 'own', voiceId: 'calm' }, '# Draft', lists)).toEqual({
    markdownContent: '# Draft',
    customTemplateContent: '# Dear',
    templateId: 'own',
    templateDisplayName: 'Letter',
    customVoiceSamples: ['Hm.'],
    voiceId: 'calm',
    voiceDisplayName: 'Calm',
  });
  // Neither id is in the lists, so content and samples stay empty while the names come from the
  // catalogue. The pattern asks for some name, not a certain wording.
  const builtIn = { templateId: 'faq_document', voiceId: 'preset_neutral' };
  expect(createWritePayload(builtIn, '', lists)).toMatchObject({
    customTemplateContent: '',
    templateDisplayName: expect.stringMatching(/./),
    customVoiceSamples: [],
    voiceDisplayName: expect.stringMatching(/./),
  });
});

// What an answer has made shows in the payload of the next question: "a" gets "one, mine". Of the
// two answers before "two", just the later one counts. No question follows "c", so it gets the
// second argument, the current draft, and is listed even though nothing changed.
it('finds in the questions of a chat what each answer has made of the draft', () => {
  const timestamp = new Date(1);
  const question = (markdownContent?: string) => ({
    id: 'question',
    messageType: {
      case: 'userMessage',
      value:
        markdownContent === undefined ? {} : { agentPayload: JSON.stringify({ markdownContent }) },
    },
  });
  const answer = (id: string) => ({ id, timestamp, messageType: { case: 'assistantMessage' } });
  const messages = [
    question(),
    answer('a'),
    question('one, mine'),
    answer('tells what it does'),
    answer('b'),
    question('two'),
    answer('c'),
  ];
  expect(readWrittenDrafts(messages as never, 'two')).toEqual([
    { answerId: 'a', before: '', markdown: 'one, mine', time: 1 },
    { answerId: 'b', before: 'one, mine', markdown: 'two', time: 1 },
    { answerId: 'c', before: 'two', markdown: 'two', time: 1 },
  ]);
});

// The old draft is "a", "b", "c". A lone "A" replaces the first paragraph and keeps the other two;
// "a", "new" puts "new" in the place of "b" and keeps "c". Once the last paragraph is reached, as
// in "b", "c and", nothing old is added.
it.each([
  ['a\n\nb\n\nc', 'a\n\nb\n\nc'],
  ['A', 'A\n\nb\n\nc'],
  ['a\n\nnew\n\nb\n\nc', 'a\n\nnew\n\nb\n\nc'],
  ['a\n\nnew', 'a\n\nnew\n\nc'],
  ['b\n\nc and', 'b\n\nc and'],
  ['a\n\nb\n\nc\n\nd', 'a\n\nb\n\nc\n\nd'],
])('a draft that is written anew keeps its rest: %j', (written, shown) => {
  expect(overlayDraft('a\n\nb\n\nc', written)).toBe(shown);
});
