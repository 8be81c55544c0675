/*
 * Draws the greeting and the starters of an empty chat, and sends what the user clicks.
 * Suggestions made for the user come first and general prompts fill the places left. A click takes
 * one of three ways: straight to `ask`, through the choice of a video, or through `begin`, which
 * can answer from a known text. A chat about a folder gets file operations, which go straight to
 * `ask`.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { useQuerySuggestions } from '#ui/features/suggestions/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { ask } from '../assistant/ask.ts';
import type { Chat } from '../chat-part.ts';
import { askAboutVideo } from './ask-about-video.tsx';
import * as styles from './empty-chat.css.ts';
import { getFileOpSuggestion, suggestedFileOps } from './file-op-suggestions.ts';
import { type StarterPrompt, starterPrompts } from './starter-prompts.ts';
import { useGreeting } from './use-greeting.ts';

/**
 * One fewer than the five starter prompts, so that one of these still has a place beside a full
 * set of suggestions.
 */
const mostSuggestions = 4;

/** Above the field of a chat in which nothing has been said. */
export function ChatGreeting({ isTemporary }: { isTemporary: boolean }) {
  const { t } = useTranslation();
  const greeting = useGreeting();
  return (
    <div className={styles.greeting}>
      <h1 className={styles.title}>{greeting}</h1>
      <p className={styles.subtitle}>
        {t(
          isTemporary ? 'assistant_empty_chat_subtitle_temporary' : 'assistant_empty_chat_subtitle',
        )}
      </p>
    </div>
  );
}

/** Below the field: what the user may want to know, or what everybody can begin with. */
export function ChatStarters({ chat }: { chat: Chat }) {
  const { t } = useTranslation();
  // An entry without a text is drawn as a placeholder, hidden from screen readers. Its width goes
  // by its index: 300, 260, 220, then 300 again.
  const { isLoading, querySuggestions } = useQuerySuggestions({
    maxSuggestions: mostSuggestions,
    options: {},
    shouldFetchMaxSuggestions: true,
  });
  // Each suggestion takes the place of one prompt, from the end of the list: with 2 suggestions
  // the first 3 of the 5 prompts stay, with none all 5. They are held back until loading is over,
  // so that no prompt appears and then gives way.
  const starters = starterPrompts.slice(0, starterPrompts.length - querySuggestions.length);
  const { logComposeEvent } = useComposeAnalyticsContext({
    conversationId: chat.conversationId,
    actionSurfaceComponent: 'compose_chat_pane',
  });
  // Loading counts as personal, so the heading stays as it is when suggestions arrive. It changes
  // only if loading ends with none.
  const isPersonal = isLoading || querySuggestions.length > 0;
  return (
    <section className={styles.starters} aria-labelledby="chat-starters">
      <h2 id="chat-starters" className={styles.heading}>
        {t(
          isPersonal
            ? 'conversation_suggested_for_you_subheader'
            : 'conversation_suggested_queries_get_started_subheader_m2',
        )}
      </h2>
      {querySuggestions.map(({ text, uuid }, index) =>
        text ? (
          <StylelessButton
            key={uuid || text}
            className={styles.starter}
            onClick={() => {
              // Neither call is awaited: the suggestion is marked as used without waiting for the
              // outcome of the question.
              void ask(chat, text);
              void getp('query-suggestions').markQuerySuggestionAsUsed(text);
            }}
          >
            {text}
          </StylelessButton>
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: places without anything of their own
          <div key={index} className={styles.starter} aria-hidden="true">
            <Skeleton.Box width={300 - 40 * (index % 3)} height={12} />
          </div>
        ),
      )}
      {!isLoading &&
        starters.map((prompt) => (
          <StylelessButton
            key={prompt.textKey}
            className={styles.starter}
            onClick={() =>
              prompt.needsVideo
                ? askAboutVideo(chat, t(prompt.textKey), logComposeEvent)
                : void begin(chat, prompt, t)
            }
          >
            {t(prompt.textKey)}
          </StylelessButton>
        ))}
    </section>
  );
}

/** The same for a chat about a folder: what the assistant could do with its files. */
export function FileOpStarters({ chat }: { chat: Chat }) {
  const { t } = useTranslation();
  return (
    <section
      className={styles.starters}
      aria-label={t('conversation_suggested_queries_get_started_subheader_m2')}
    >
      {suggestedFileOps.map((operation) => {
        // The user sees only the label; the click sends `prompt`, which is a text of its own.
        const { label, icon, iconBackgroundColor, prompt } = getFileOpSuggestion(operation);
        return (
          <StylelessButton
            key={operation}
            className={styles.starter}
            onClick={() => void ask(chat, prompt)}
          >
            <span className={styles.sign} style={{ background: iconBackgroundColor }}>
              <UIIcon src={icon} size="small" />
            </span>
            {label}
          </StylelessButton>
        );
      })}
    </section>
  );
}

/** Some questions are about the product itself: their answers are known. */
function begin(
  chat: Chat,
  { textKey, answerKey }: StarterPrompt,
  t: ReturnType<typeof useTranslation>['t'],
): Promise<void> {
  // What is asked is the very text on the button, in the user's language.
  const message = t(textKey);
  if (!answerKey) return ask(chat, message);
  const { conversationId } = chat;
  // Question and answer are appended in one call and in reading order, without going through
  // `ask`. Only the question carries `llmIgnore`.
  return getp('conversation').appendManualMessages([
    { conversationId, message, llmIgnore: true },
    { conversationId, messageType: 'assistantMessage', message: t(answerKey) },
  ]);
}
