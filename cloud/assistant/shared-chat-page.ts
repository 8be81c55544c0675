/*
 * Answers requests for a shared chat with a page of HTML. The token in the address either belongs
 * to a public link, and the chat is opened as its owner, or the visitor first gets a form to
 * choose who is reading. The chat is then opened under that account, its messages are drawn in
 * their order, and a draft, if there is one, follows below a line. A refusal from the store
 * becomes a page of its own.
 */
import type { ConversationMessageRecord } from '#api/records/conversation.ts';
import {
  AssistantMessageProto_Format,
  ConversationMessageProtoSchema,
} from '#schemas/conversation.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import { createBackgroundContext } from '../background-context.ts';
import { CloudError } from '../cloud-error.ts';
import type { PageHandler } from '../cloud-part.ts';
import { peopleToChoose } from '../oauth/authorization-page.ts';
import { fullNameOf } from '../sample-team.ts';
import { drawMarkdown } from '../server/draw-markdown.ts';
import { escapeHtml, htmlPage } from '../server/html-page.ts';
import { pageLanguage } from '../server/page-language.ts';
import { isInstruction } from './agent-instructions.ts';
import { ConversationStore, ownerOfPublicLink } from './conversation-store.ts';
import { drawCards, drawLinks, drawSources } from './shared-cards.ts';

/** Where the copied link of a chat leads. Those for whom it is can read it there. */
export const showSharedChat: PageHandler = async (request, context) => {
  const token = new URL(request.url).searchParams.get('sharingToken') ?? '';
  const { accounts, team } = context;
  const { code, say } = pageLanguage(request.headers.get('accept-language') ?? '');
  const heading = say('A shared chat');
  // The form names no action, so it posts to the same address and the token comes along again.
  const answer = request.method === 'POST' ? new URLSearchParams(await request.text()) : undefined;
  // What everybody may read is shown as its owner has shared it, also when they have left since.
  const owner = accounts.find(ownerOfPublicLink(context, token) ?? '');
  const reader = owner ?? accounts.find(answer?.get('account') ?? '');
  // Suspension counts only for a chosen reader. An unknown or missing account leads back to the
  // form, as does the first visit.
  if (!reader || (!owner && accounts.isSuspended(reader.accountId))) {
    return htmlPage(
      heading,
      `<form method="post">
        <h1>${heading}</h1>
        <fieldset>
          <legend>${escapeHtml(say(`Who from ${team.name} would like to read it?`))}</legend>
          ${peopleToChoose(accounts.users)}
        </fieldset>
        <div class="decision"><button class="primary">${say('Read')}</button></div>
      </form>`,
      '',
      200,
      code,
    );
  }
  try {
    const store = new ConversationStore(
      createBackgroundContext(context, reader.accountId, context),
    );
    // The token is looked up on behalf of the reader, so the same link can open for one account
    // and be refused for another.
    const { conversation, messages } = store.openShared(token);
    const title = escapeHtml(conversation.title || heading);
    const { content: draft } = conversation.draft ?? {};
    const document = draft ? `<hr>${await toText(draft)}` : '';
    const shown = await Promise.all(messages.map(toHtml));
    return htmlPage(title, `<h1>${title}</h1>${shown.join('')}${document}`);
  } catch (error) {
    // Only errors of the cloud's own kind are told to the reader, with their status. Others go on
    // to the caller.
    if (!(error instanceof CloudError)) throw error;
    const text = say(`This chat isn’t shared with ${fullNameOf(reader)}, or not any more.`);
    const content = `<h1>${heading}</h1><p>${escapeHtml(text)}</p>`;
    return htmlPage(heading, content, '', error.status, code);
  }
};

async function toHtml(record: ConversationMessageRecord): Promise<string> {
  const { messageType } = fromTaggedJson(ConversationMessageProtoSchema, record);
  if (messageType.case === 'userMessage') {
    // Such messages are in the chat but are no words for readers, so they leave no trace on the
    // page.
    if (isInstruction(messageType.value.text)) return '';
    const files = drawLinks(messageType.value.attachments);
    return `<p><strong>${toLines(messageType.value.text)}</strong></p><div class="text">${files}</div>`;
  }
  if (messageType.case !== 'assistantMessage') return '';
  const answer = messageType.value;
  // In this format the text is itself JSON, with the words and the results under "content".
  // Otherwise the words are the answer's own text, and the list of results stays empty.
  const isJson = answer.format === AssistantMessageProto_Format.JSON;
  // What a search has found.
  const { text, results = [] } = isJson ? JSON.parse(answer.text).content : answer;
  const beside = drawLinks(results) + drawCards(answer) + drawSources(answer);
  return `${await toText(text)}<div class="text">${beside}</div>`;
}

/** The assistant writes markdown, and so are documents kept. */
async function toText(markdown: string): Promise<string> {
  return `<div class="text">${await drawMarkdown(markdown)}</div>`;
}

function toLines(text: string): string {
  // Escaping has to come first, or the line breaks added here would show up as text.
  return escapeHtml(text).replaceAll('\n', '<br>');
}
