/*
 * Fills the assistant's panel with a chat about the brief and a pane for wishes, both on the one
 * conversation that `useBriefConversation` yields. Until there is one, both panes are empty. A
 * message from the chat is taken over on its way out and gets the cards of the brief as a Markdown
 * attachment, so the answer can refer to what the user sees.
 */
import { useStore } from 'jotai';
import { Suspense } from 'react';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { t } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Maximize } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { ConversationChatPane, launchChat } from '#ui/features/chat/entry.ts';
import { useCorvaneSidePanel } from '#ui/shell/state/side-panel.ts';
import type { DailyBriefCard } from '../cards/brief-card.ts';
import { shownBriefCardsAtom } from '../cards/brief-state.ts';
import { BriefAssistantPanel } from './brief-assistant-panel.tsx';
import { dailyBriefToMarkdown } from './cards-to-markdown.ts';
import { TunePane } from './tune-pane.tsx';
import { type OpenedConversation, useBriefConversation } from './use-brief-conversation.ts';
import { useOpenDailyBriefChat } from './use-open-brief-chat.ts';

/** The brief assistant, as the side panel shows it. */
export function BriefAssistant() {
  // Hides the imported `t` within this component. The imported one serves the code below, where
  // `withBrief` is a plain function and can't call a hook.
  const { t } = useTranslation();
  const { closeCorvaneSidePanel } = useCorvaneSidePanel();
  const openChat = useOpenDailyBriefChat('brief_assistant_panel');
  const conversation = useBriefConversation();
  return (
    <BriefAssistantPanel
      onCollapse={closeCorvaneSidePanel}
      actions={
        <Tooltip title={t('open_chat_in_full_view')}>
          <IconButton
            variant="transparent"
            size="small"
            aria-label={t('open_chat_in_full_view')}
            onClick={() => void openChat()}
          >
            <UIIcon src={Maximize} size="small" />
          </IconButton>
        </Tooltip>
      }
      askPane={conversation && <AskPane {...conversation} />}
      tunePane={conversation && <TunePane conversationId={conversation.conversationId} />}
    />
  );
}

function AskPane({ conversationId, isNew }: OpenedConversation) {
  // The store itself, not a subscription to the cards: a change in the brief doesn't render the
  // chat again.
  const store = useStore();
  return (
    <Suspense fallback={null}>
      <ConversationChatPane
        conversationId={conversationId}
        variant="stack-sidebar"
        placeholder={t('conversation_prompt_placeholder')}
        overridePostUserMessage={(request) => {
          // Read when the message is sent, so that cards which came or went since the chat was
          // opened are taken into account.
          const cards = store.get(shownBriefCardsAtom);
          return getp('conversation').postUserMessage(withBrief(request, cards));
        }}
        onOpen={(chat) => {
          // Only a conversation that is new gets launched. One that exists already is shown as it
          // is.
          if (isNew) void launchChat(chat, createChatLaunchRequest('start_page_daily_summary'));
        }}
      />
    </Suspense>
  );
}

/** What the user has before them goes along with each question. */
function withBrief(
  request: PostMessageRequest,
  cards: readonly DailyBriefCard[],
): PostMessageRequest {
  // Without cards the request goes out untouched, rather than with an empty brief.
  if (cards.length === 0) return request;
  // The id is the same for every message. Cards are set apart by an empty line, while the lines
  // within a card follow each other directly.
  const brief = {
    uuid: 'daily-brief',
    title: t('daily_briefing'),
    body: cards.map(dailyBriefToMarkdown).join('\n\n'),
    transient: true,
  };
  // The brief comes after the user's own attachments: one of theirs makes two, none makes one. The
  // request passed in isn't changed.
  return { ...request, attachments: [...(request.attachments ?? []), brief] };
}
