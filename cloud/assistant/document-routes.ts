/*
 * Handles requests about documents and single questions that belong to no stored chat: saving a
 * text and showing it as a page, checking files, answering once, taking feedback and turning
 * speech into text. Saving and showing work as a pair, joined by the 'saved-document' records and
 * the /documents/ path, so a change to either must be made on both sides. The other handlers share
 * no state with them.
 */
import { randomUUID } from 'node:crypto';
import { create } from '@bufbuild/protobuf';
import type { ConversationMessageRecord, DocumentInfoRecord } from '#api/records/conversation.ts';
import { ConversationMessageProtoSchema, UserMessageProtoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson, toTaggedJson } from '#schemas/tagged-json.ts';
import { CloudError } from '../cloud-error.ts';
import type { PageHandler, RouteHandlers } from '../cloud-part.ts';
import { answerQuestion } from './answer-question.ts';
import { receiveChunk } from './uploads/receive-chunk.ts';

/** What the assistant does with documents outside a chat. */
export const documentRoutes: RouteHandlers = {
  contextEngineAssistApiProcessFileUpload: receiveChunk,

  contextEngineAssistApiSaveDocument({ title, content = '', content_type }, context) {
    const id = randomUUID();
    const page = { title, content, type: content_type };
    // The records are opened without an account, and the page handler opens them the same way.
    // Adding one here alone would leave each link at a 404.
    context.store.records<SavedDocument>('saved-document').put(id, page);
    return { doc_url: `${context.origin}/documents/${id}` };
  },

  contextEngineConversationsCheckFile: ({ document_infos }) => ({
    file_checks: document_infos.map((document) => {
      const refusal = refusalOf(document);
      // The first id that isn't empty wins, so an empty uuid falls through to the next.
      const file_id = document.uuid || document.third_party_id || document.url;
      return { file_id, is_chatable: !refusal, error_code: refusal ?? '' };
    }),
  }),

  /** One answer without a chat. */
  contextEngineConversationsGetResponse({ user_message }, context) {
    const message = fromTaggedJson(UserMessageProtoSchema, user_message);
    // History, draft and card types are empty, so the answer rests on this message and the request
    // context.
    const question = { text: message.text, message, history: [], draft: '', cardTypes: [] };
    const { text, cited } = answerQuestion(question, context);
    const write = (value: Parameters<typeof create<typeof ConversationMessageProtoSchema>>[1]) =>
      toTaggedJson(
        ConversationMessageProtoSchema,
        create(ConversationMessageProtoSchema, { id: randomUUID(), ...value }),
      );
    // Question and answer both get new ids and go straight into the reply; this handler saves
    // neither.
    const messages: ConversationMessageRecord[] = [
      write({ messageType: { case: 'userMessage', value: message } }),
      write({ messageType: { case: 'assistantMessage', value: { text, cited } } }),
    ];
    return { messages };
  },

  contextEngineAssistApiFeedback(feedback, { store, user }) {
    store.records('assistant-feedback', user.accountId).append([feedback]);
    return { jira_issue_key: `ASK-${store.nextRevision()}` };
  },

  /** Nobody listens here: what was "said" is as long as the recording, and always the same. */
  contextEngineAssistApiSpeechToText({ audio_data }) {
    // The size is worked out for the decoded bytes, not for the longer base64 text. Missing audio
    // becomes an empty text and is refused below.
    const size = Buffer.byteLength(String(audio_data ?? ''), 'base64');
    if (size === 0) throw new CloudError('missing_field', 400, { field: 'audio_data' });
    const seconds = size / bytesPerSecond;
    // Two words a second, rounded up, but at least three: 10000 bytes are 2.5 seconds and give
    // five words, 1000 bytes give three. Past the end of the sentence slice simply returns all of
    // it.
    const words = dictation.split(' ').slice(0, Math.max(3, Math.ceil(seconds * 2)));
    return { transcription: words.join(' ') };
  },
};

/** Size of speech as browsers record it. */
const bytesPerSecond = 4000;

const dictation =
  'What did we decide about the new price and who tells the customers before the announcement next month';

interface SavedDocument {
  title: string;
  content: string;
  /**
   * Kept as the client sent it; what it may be shown as is decided when the page is opened.
   */
  type: string;
}

/** Somebody's text: shown, but none of it may run. */
export const showSavedDocument: PageHandler = ({ url }, { store }) => {
  // The pathname leaves out any query, so what follows the prefix is the id.
  const id = new URL(url).pathname.slice('/documents/'.length);
  const document = store.records<SavedDocument>('saved-document').get(id)?.value;
  if (!document) throw new CloudError('not_found', 404);
  // Just the exact text 'text/html' is shown as HTML. Any other type, even one with a charset
  // added, becomes plain text, and nosniff holds the browser to that.
  const type = document.type === 'text/html' ? 'text/html' : 'text/plain';
  return new Response(document.content, {
    headers: {
      'content-type': `${type}; charset=utf-8`,
      'content-security-policy':
        "sandbox; default-src 'none'; style-src 'unsafe-inline'; img-src https: data:",
      'x-content-type-options': 'nosniff',
    },
  });
};

function refusalOf({ url = '', title = '' }: DocumentInfoRecord): string | undefined {
  // The title goes before the URL, which counts when the title is empty. The ending alone decides,
  // in any case of letters: "Setup.EXE" is refused, "a.zip.txt" is not.
  return /\.(zip|exe|dmg|iso)$/i.test(title || url) ? 'unsupported_file_type' : undefined;
}
