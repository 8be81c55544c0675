/*
 * Greets the user beside a stack that is still being made, and offers two ways to begin: adding
 * content, or asking what stacks are for. Adding is left to the caller and only reported here,
 * while the question goes to the chat with the help article as its source.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Plus, Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import type { Chat } from '#ui/features/chat/entry.ts';
import { useCurrentAccountName } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './stack-chat.css.ts';
import { resolveStacksHelpArticleSources } from './stacks-help-article.ts';
import { useStackChipClick } from './use-stack-chip-click.ts';

export interface NewStackEmptyChatProps {
  chat: Chat | undefined;
  onAddContent: () => void;
  /** The next message is for the assistant, though there is nothing in the stack yet. */
  onAsk: () => void;
}

/** Beside a stack that is only being made: what the user can begin with. */
export function NewStackEmptyChat({ chat, onAddContent, onAsk }: NewStackEmptyChatProps) {
  const { t } = useTranslation();
  const name = useCurrentAccountName();
  const { ask, reportClick } = useStackChipClick(chat);

  async function learnMore() {
    // The list is empty when no article was found. The question then changes to the fallback
    // wording, while the label passed to ask stays that of the button.
    const attachments = await resolveStacksHelpArticleSources();
    const label = t('new_stack_chip_learn_more');
    const question = attachments.length > 0 ? label : t('new_stack_chip_learn_more_fallback');
    // Has to come before ask: the stack is empty, so the panel would otherwise hold the message
    // back and reply by itself.
    onAsk();
    await ask(label, { question, attachments, stackSuggestionType: 'learn_more' });
  }

  return (
    <div className={styles.start}>
      <h2 className={styles.greeting}>
        {name ? t('new_stack_welcome_title', { name }) : t('new_stack_welcome_title_no_name')}
      </h2>
      <p className={styles.hint}>{t('new_stack_welcome_message')}</p>
      <StylelessButton
        className={styles.chip}
        onClick={() => {
          // Adding content sends no message, so the click is reported here and not through ask.
          reportClick(t('new_stack_chip_add_content'), 'add_content');
          onAddContent();
        }}
      >
        <UIIcon src={Plus} width={16} height={16} className={styles.glyph} />
        {t('new_stack_chip_add_content')}
      </StylelessButton>
      <StylelessButton className={styles.chip} onClick={() => void learnMore()}>
        <UIIcon src={Sparkles} width={16} height={16} className={styles.glyph} />
        {t('new_stack_chip_learn_more')}
      </StylelessButton>
    </div>
  );
}
