import { findMarkdownDraft, getDraftTitle } from '#chat-model/markdown-draft.ts';
import { i18n } from '#i18n/i18n.ts';
import type { ComposeSession } from '#services/compose/contract.ts';

/** The title of its draft, else what the user asked for first. */
export function getComposeSessionTitle({ artifacts, messagesHistory }: ComposeSession): string {
  const draft = findMarkdownDraft(artifacts)?.markdownContent ?? '';
  const question = messagesHistory.find(({ role, text }) => role === 'user' && text);
  return getDraftTitle(draft) || question?.text || i18n.t('compose_session_untitled_label');
}
