/*
 * Fills the chat of an existing stack until something is said in it. The fixed chips come from
 * chatBeginningOf, and below them SuggestedQuestions adds questions made for this stack and user.
 * Both kinds of click go through the same ask function, which gets the text of the button and
 * either a question with its event name or the suggestion itself. Titles of items pass through a
 * delay before they affect which suggestions are fetched.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Message } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import type { Chat } from '#ui/features/chat/entry.ts';
import { useCurrentStackItems } from '#ui/features/stacks/entry.ts';
import { useQuerySuggestions } from '#ui/features/suggestions/entry.ts';
import { useCurrentAccountName } from '#ui/page/sign-in/sign-in.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { chatBeginningOf, suggestionTypeOf } from './chips.ts';
import * as styles from './stack-chat.css.ts';
import { type SuggestedQuestion, useStackChipClick } from './use-stack-chip-click.ts';

const log = tagged('stack-chat');

/** In a chat about a stack in which nothing has been said. */
export function ExistingStackEmptyChatInstructions({ chat }: { chat: Chat | undefined }) {
  const { t } = useTranslation();
  const { stack } = useStackPage();
  const { ask } = useStackChipClick(chat);
  const name = useCurrentAccountName();
  // May be undefined. Suggested questions need a loaded list with at least one item, a namespace
  // id, and a stack without a title of its own, so sample stacks keep to their fixed chips.
  const items = useCurrentStackItems();
  const { title, description, chips } = chatBeginningOf(stack);

  return (
    <div className={styles.start}>
      <h2 className={styles.greeting}>
        {title ? t(title) : t('greeting_casual_with_name_alt', { name })}
      </h2>
      <p className={styles.hint}>
        {t(description ?? 'conversation_suggested_queries_get_started_subheader_m2')}
      </p>
      {chips.map((chip) => (
        <StylelessButton
          key={chip.label}
          className={styles.chip}
          onClick={() =>
            void ask(t(chip.label), {
              question: t(chip.query ?? chip.label),
              stackSuggestionType: suggestionTypeOf(chip),
            })
          }
        >
          <UIIcon src={chip.glyph} width={16} height={16} className={styles.glyph} />
          {t(chip.label)}
        </StylelessButton>
      ))}
      {!title && stack?.namespace_id && items && items.length > 0 && (
        <SuggestedQuestions
          stackId={stack.namespace_id}
          titles={items.map(itemDisplayTitle).join('\n')}
          onAsk={(suggestion) => {
            // Asking and marking run side by side. If marking fails, the question has still been
            // asked, so the failure is only logged.
            void ask(suggestion.text, { suggestion });
            getp('query-suggestions')
              .markQuerySuggestionAsUsed(suggestion.text)
              .catch((error: unknown) => log.warnLocal('A question is still offered', error));
          }}
        />
      )}
    </div>
  );
}

/**
 * Bounds the placeholders as well, whose width shrinks with their place: 240 pixels for the first
 * and 200 for the second. A much larger number would bring the width to zero at the seventh.
 */
const mostSuggestions = 2;
/** Never kept: questions of an earlier visit serve only when the cloud gives none. */
const moreThanKept = Number.MAX_SAFE_INTEGER;
/** Items come one after the other, and links get the titles of their pages a little later. */
const titlesSettleMs = 2000;

interface SuggestedQuestionsProps {
  /** `namespace_id` of the stack. */
  stackId: string;
  /** The titles of all items in the stack. */
  titles: string;
  onAsk: (suggestion: SuggestedQuestion) => void;
}

/** What the assistant thinks that this user may want to know of this stack. */
function SuggestedQuestions({ stackId, titles, onAsk }: SuggestedQuestionsProps) {
  const { t } = useTranslation();
  // Begins with the titles of the first render, so the first suggestions need not wait. Only later
  // changes are held back.
  const [settledTitles, setSettledTitles] = useState(titles);
  useEffect(() => {
    // Restarted by each change of the titles. If they change at 0, 500 and 1500 milliseconds, the
    // first two timers are dropped and the last list settles at 3500.
    const timer = setTimeout(() => setSettledTitles(titles), titlesSettleMs);
    // Also runs when the component goes away, so no timer sets state after that.
    return () => clearTimeout(timer);
  }, [titles]);
  // The scope key is the settled list and not the current one, so a burst of arriving items
  // changes it once and not with every title. The stack id is passed apart from it, since two
  // stacks may hold items with the same titles.
  const { isLoading, querySuggestions } = useQuerySuggestions({
    maxSuggestions: mostSuggestions,
    shouldFetchMaxSuggestions: true,
    options: { stackId },
    cacheThreshold: moreThanKept,
    kqzMode: { isKqz: false, scopeKey: settledTitles },
  });
  // Keeps the subheader from standing alone. While loading, the entries only count places: each is
  // drawn as a grey box that can't be clicked, and its text is not read.
  if (querySuggestions.length === 0) return null;
  return (
    <>
      <p className={styles.hint}>{t('conversation_suggested_for_you_subheader')}</p>
      {querySuggestions.map((suggestion, index) =>
        isLoading ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: places without anything of their own
          <div key={index} className={styles.chip} aria-hidden="true">
            <Skeleton.Box width={240 - 40 * index} height={12} />
          </div>
        ) : (
          <StylelessButton
            key={suggestion.text}
            className={styles.chip}
            onClick={() => onAsk(suggestion)}
          >
            <UIIcon src={Message} width={16} height={16} className={styles.glyph} />
            <span className={styles.question}>{suggestion.text}</span>
          </StylelessButton>
        ),
      )}
    </>
  );
}
