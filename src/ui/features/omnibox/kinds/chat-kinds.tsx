/*
 * Defines the rows that lead into a chat: recent conversations, suggested questions, and drafts
 * from a document, a template or a tone. Their launches end in openChat, which gets a source name
 * and the fields that the chat starts from; only a suggestion may be handed to launchOverride
 * instead. Recent chats can also be previewed and removed, and conversationOf gives all of these
 * steps the same id.
 */
import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import type { RecentChat, TemplatePayload, TonePayload } from '#typeahead/model.ts';
import { Clock, Edit, Sparkles } from '#ui/design/icons/glyphs.ts';
import { queryPreview, SearchResultIcon } from '#ui/features/results/entry.ts';
import { noteFirstStep } from '#ui/page/onboarding/first-steps.ts';
import { chatSourceOf } from '../launch/chat-sources.ts';
import { noteUsedDemoSuggestion } from '../launch/demo-suggestions-used.ts';
import { inBackground } from '../launch/launch-context.ts';
import { openChat } from '../launch/open-chat.ts';
import { highlighted, namedRow } from './display-parts.tsx';
import type { RowKind } from './row-kind.ts';

export const recentChat: RowKind<'recent-chat'> = {
  display: ({ result }, { query }) => namedRow(Clock, result.title, query),
  preview({ result }, { chats }) {
    // A chat that isn't in the map counts as empty text.
    const answer = markdownToPlainText(chats.get(conversationOf(result)) ?? '');
    // The cloud cuts it anywhere.
    const isCut = /[^\p{P}]$/u.test(answer);
    // Text that doesn't end in punctuation is taken as cut: "It works because" gets "…" added, "It
    // works." stays as it is. An empty answer doesn't match the pattern and gets no ellipsis.
    return { title: result.title, subtitle: isCut ? `${answer}…` : answer };
  },
  callToAction: () => t('omnibox_subtitle_ask_vesk'),
  launch({ result }, context) {
    const serverConversationId = conversationOf(result);
    openChat('omnibox_recent_chat', { serverConversationId }, context);
  },
  ending: 'chat',
  // The steps run one after another, so if the deletion fails, the title isn't marked as used. The
  // uuid here is that of the row, not the one inside the result.
  async remove({ uuid, result }) {
    await getp('conversation').deleteConversations([conversationOf(result)]);
    await getp('query-suggestions').markQuerySuggestionAsUsed(result.title);
    await noteUsedDemoSuggestion(uuid, result.title);
  },
  // The whole conversation goes, not only the row.
  removalQuestion: () => ({
    title: t('confirm_delete_chat_title'),
    description: t('confirm_delete_chat_body'),
  }),
};

/**
 * The uuid stands in only when the server id is null or undefined.
 */
function conversationOf({ serverConversationId, uuid }: RecentChat): string {
  return serverConversationId ?? uuid;
}

/** A question that the user may want to ask. */
export const answerSuggestion: RowKind<'answer-suggestion'> = {
  display: ({ result }, { query }) => namedRow(Sparkles, result.text, query),
  preview: ({ result }) => queryPreview(result.text, t('omnibox_subtitle_ask_vesk')),
  callToAction: () => t('omnibox_subtitle_ask_vesk'),
  launch(row, context) {
    const { text } = row.result;
    // Not every suggestion type declares docIds, hence the check with "in" before it is read.
    const docIds = 'docIds' in row.result ? row.result.docIds : undefined;
    // This and the first step are noted before the override is looked at, so they count whichever
    // way the question is launched. The launch doesn't wait for the marking.
    inBackground(getp('query-suggestions').markQuerySuggestionAsUsed(text));
    noteFirstStep('ask_question');
    if (context.launchOverride) return context.launchOverride(row);
    // Anything other than an array becomes an empty list of attachments.
    const attachments = Array.isArray(docIds) ? docIds : [];
    const fields = { message: text, attachments, agentIds: [] };
    openChat('omnibox_ask_from_suggestion', fields, context);
  },
  ending: 'chat',
};

export const draftWithSource: RowKind<'draft-with-source'> = {
  display: ({ result }, { query }) => ({
    icon: <SearchResultIcon result={result} size="small" hidePopover />,
    title: highlighted(result.title, query),
    side: t('omnibox_section_draft'),
  }),
  callToAction: () => t('omnibox_section_draft'),
  launch(row, context) {
    const source = chatSourceOf(row);
    // Throwing here keeps a draft from being opened without the document it is about.
    if (!source) throw new Error('The document has no address');
    openChat('omnibox_draft_with_document', { chatSources: [source] }, context);
  },
  ending: 'chat',
};

export const draftFromTemplate: RowKind<'draft-from-template'> = {
  display: ({ result }, { query }) => namedRow(Edit, shownTitle(result), query),
  callToAction: () => t('omnibox_section_draft'),
  launch: ({ result: { templateId } }, context) =>
    openChat('omnibox_draft_with_template', { templateId }, context),
  ending: 'chat',
};

export const draftFromTone: RowKind<'draft-from-tone'> = {
  display: ({ result }, { query }) => namedRow(Edit, shownTitle(result), query),
  callToAction: () => t('omnibox_section_draft'),
  launch: ({ result: { voiceId } }, context) =>
    openChat('omnibox_draft_with_tone', { voiceId }, context),
  ending: 'chat',
};

function shownTitle(result: TemplatePayload | TonePayload): string {
  // A custom title wins over the plain one. An override without a title still falls back to
  // result.title.
  const custom = 'customRenderOverride' in result ? result.customRenderOverride : undefined;
  return custom?.title ?? result.title;
}
