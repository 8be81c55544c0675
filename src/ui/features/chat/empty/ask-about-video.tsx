/*
 * Opens the source picker for a single video and, once a supported one is chosen, puts the given
 * question to the chat. The picker hands the choice to `onChosen`, whose return value settles
 * whether the question goes out.
 */
import { videoExtensions } from '#chat-model/attachment-rules.ts';
import { t } from '#i18n/i18n.ts';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { ChatSourcesModal, isSupportedSource } from '#ui/features/sources/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { addSourcesClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { ask } from '../assistant/ask.ts';
import type { Chat } from '../chat-part.ts';

/** Lets the user choose a video, and asks about that. Whoever chooses none has asked nothing. */
export function askAboutVideo(
  chat: Chat,
  question: string,
  logComposeEvent: LogComposeEvent,
): void {
  const { conversationId } = chat;
  logComposeEvent(addSourcesClickEvent({ actionType: 'chat_pane', featureLine: 'assist' }));
  showModal(
    <ChatSourcesModal
      conversationId={conversationId}
      logComposeEvent={logComposeEvent}
      choice={{
        extensions: videoExtensions,
        isSingle: true,
        // A returned text turns the choice down and no question is asked; `undefined` accepts it.
        // One source that fails the check against `videoExtensions` is enough to refuse them all.
        onChosen(added) {
          if (!added.every((source) => isSupportedSource(source, videoExtensions))) {
            return t('compose_sources_transcribe_video_required');
          }
          void ask(chat, question);
          return undefined;
        },
      }}
    />,
  );
}
