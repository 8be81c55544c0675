/*
 * Greets the user in a chat about the current stack and offers one button for each question that
 * it can begin with. The stack decides the title, the hint and the questions, and a click posts
 * the translated question to the chat that is passed in. While that chat is undefined, a click
 * posts nothing.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import type { Chat } from '#ui/features/chat/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { chatBeginningOf, type StackChip } from './chips.ts';
import * as styles from './stack-chat.css.ts';

/** In a chat about a stack in which nothing has been said. */
export function ChatStart({ chat }: { chat: Chat | undefined }) {
  const { t } = useTranslation();
  const { stack } = useStackPage();
  const account = useAccount();
  const { title, description, chips } = chatBeginningOf(stack);

  // A chip without a query sends its label, so the words on the button are themselves the message.
  // Failures are caught here because the click handler drops the promise, and a rejection would
  // otherwise go unhandled.
  async function ask({ label, query = label }: StackChip) {
    try {
      await chat?.submitMessage(t(query));
    } catch (error) {
      const tags = { feature: 'stacks', action: 'submit_query' };
      reportNonFatalError(ensureErrorObject(error), t('stacks_suggestion_chip_submit_error'), tags);
    }
  }

  return (
    <div className={styles.start}>
      <h2 className={styles.greeting}>
        {title
          ? t(title)
          : t('greeting_casual_with_name_alt', { name: account?.name?.given_name ?? '' })}
      </h2>
      <p className={styles.hint}>
        {t(description ?? 'conversation_suggested_queries_get_started_subheader_m2')}
      </p>
      {chips.map((chip) => (
        <StylelessButton key={chip.label} className={styles.chip} onClick={() => void ask(chip)}>
          <UIIcon src={chip.glyph} width={16} height={16} />
          {t(chip.label)}
        </StylelessButton>
      ))}
    </div>
  );
}
