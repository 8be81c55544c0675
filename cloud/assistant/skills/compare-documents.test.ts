/*
 * Checks that questions about a whole folder get an ordered answer without repetition, even if
 * each file is attached twice. Each case sends its text through `answerQuestion` with the files of
 * one sample project, then looks at the sections and the lines of the answer. The cases share one
 * sample company, which is closed after the last of them.
 */
import { create } from '@bufbuild/protobuf';
import { afterAll, expect, it } from 'vitest';
import { UserMessageProtoSchema } from '#schemas/conversation.ts';
import { Workspace } from '../../workspace/workspace.ts';
import { answerQuestion } from '../answer-question.ts';
import { toDocumentInfo } from '../given-documents.ts';
import { openSampleCompany } from '../testing/talk.ts';

const company = await openSampleCompany();
afterAll(() => company.close());

// The `s` flag lets the dot cross line breaks, so each pattern also fixes the order of the
// sections.
it.each([
  [
    'Create an executive summary',
    /^Ship a buoy.+\*\*Where we are\*\*.+\*\*Decided\*\*.+\*\*Next\*\*/s,
  ],
  ['Create an agenda', /Summary\.pdf.+\*\*Where we are\*\*.+Ship a buoy.+\*\*Open questions\*\*/s],
  [
    'Compare “Decisions.md” with “Summary.pdf”',
    /\*\*Summary\.pdf\*\*: Ship.+\*\*Decisions\.md\*\*:/s,
  ],
])('a folder is given together with its files: %s', (text, expected) => {
  const context = company.contextOf('account-imani-clarke');
  const items = new Workspace(context.store)
    .list({ apps: ['havlund'], limit: 1000 })
    .filter(({ project, kind }) => project === 'Harbor Buoy 2' && kind !== 'folder');
  const files = items.map((item) => toDocumentInfo(item, context));
  // Giving the list twice stands for a folder that arrives along with the files in it.
  const message = create(UserMessageProtoSchema, { text, attachments: [...files, ...files] });
  const question = { text, message, history: [], draft: '', cardTypes: [] };
  const answer = answerQuestion(question, context).text;
  expect(answer).toMatch(expected);
  expect(answer).not.toMatch(/Recording of|Welcome to/);
  const lines = answer.split('\n').filter(Boolean);
  // A set drops repeated lines, so the two lists are equal only if no line that holds text occurs
  // twice.
  expect(lines).toEqual([...new Set(lines)]);
});
