/*
 * Takes a chat through leaving out and filling in, and expects the same chat at the end.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { expect, it } from 'vitest';
import { ConversationMessageProtoSchema, type DocumentInfoSchema } from '#schemas/conversation.ts';
import { fillRepeatedTexts, leaveOutRepeatedTexts } from './repeated-documents.ts';

type Documents = MessageInitShape<typeof DocumentInfoSchema>[];

const ask = (attachments: Documents) =>
  create(ConversationMessageProtoSchema, {
    messageType: { case: 'userMessage', value: { attachments } },
  });
const answer = (cited: Documents) =>
  create(ConversationMessageProtoSchema, {
    messageType: { case: 'assistantMessage', value: { cited } },
  });

it('keeps a long text once, and gives it to new clients everywhere, but no old text of a document in the cloud', () => {
  // 10,000 characters here and 20,000 in the plan, both above the limit of 5,000.
  const file = { uuid: 'file', body: 'Long '.repeat(2000) };
  const plan = { uuid: 'plan', body: 'As it was '.repeat(2000) };
  const chat = [
    ask([file, { uuid: 'plan' }]),
    answer([file, plan]),
    ask([file, { uuid: 'plan' }]),
    answer([plan]),
  ];
  const kept = leaveOutRepeatedTexts(chat);
  // The file stays only in the first question. The plan stays in both answers, since the user gave
  // just its id and so it never counts as known.
  expect(kept).toEqual([
    ask([file, { uuid: 'plan' }]),
    answer([{ uuid: 'file' }, plan]),
    ask([{ uuid: 'file' }, { uuid: 'plan' }]),
    answer([plan]),
  ]);
  expect(fillRepeatedTexts(kept)).toEqual(chat);
});
