/*
 * Offers fixed reasons as buttons and a text field for the user's own words, and passes the choice
 * to onDismiss. Both ways end in dismiss, which lets one attempt run at a time and disables the
 * inputs meanwhile. The dialog doesn't close itself after an answer: it becomes usable again, and
 * the caller decides whether it goes away.
 */
import { type KeyboardEvent, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ArrowRight } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import * as styles from './suggested-stack-dismiss-modal.css.ts';
import type { DismissalReason } from './use-suggested-stack.ts';

/**
 * The first string is what onDismiss receives and also what marks the button that is loading, so
 * it has to be unique. The second is only the key of the label.
 */
const reasons: readonly [reason: string, labelKey: PlainMessageKey][] = [
  ['NOT_RELEVANT_TO_ME', 'stacks_suggestion_dismiss_reason_not_relevant'],
  ['RELEVANT_TOPIC_BUT_CONTENT_ISNT_RIGHT', 'stacks_suggestion_dismiss_reason_content_not_right'],
  ['I_ALREADY_HAVE_A_SIMILAR_STACK', 'stacks_suggestion_dismiss_reason_have_similar'],
  ['NOT_CLEAR_WHAT_STACKS_ARE', 'stacks_suggestion_dismiss_reason_learning'],
];
/**
 * Sent as the reason whenever there is free text, which travels beside it as freeformText.
 */
const ownWords = 'SOMETHING_ELSE';

export interface SuggestedStackDismissModalProps {
  onClose: () => void;
  /** The dialog waits for it, and stays for another try. */
  onDismiss: (reason: DismissalReason) => Promise<unknown>;
}

/** Asks why a suggested stack doesn't help. */
export function SuggestedStackDismissModal({
  onClose,
  onDismiss,
}: SuggestedStackDismissModalProps) {
  const { t } = useTranslation();
  // Holds the reason and not just a flag, so that all buttons are disabled but only the pressed
  // one shows that it is loading.
  const [pending, setPending] = useState<string>();
  const [text, setText] = useState('');

  async function dismiss(reason: string, freeformText?: string) {
    if (pending) return;
    setPending(reason);
    // Expected to resolve after a failure too, since the line below is what makes the dialog
    // usable again for another try. The text isn't cleared, so it can be sent again as it is.
    await onDismiss({ reason, freeformText });
    setPending(undefined);
  }
  function submit() {
    // Enter gets here even while the submit button is disabled, so blank text is checked again: '
    // ' sends nothing, and ' Too old ' is sent as 'Too old'.
    if (text.trim()) void dismiss(ownWords, text.trim());
  }
  function handleKeyDown(event: KeyboardEvent) {
    // Shift with Enter still starts a new line, and an Enter that confirms a word in an input
    // method doesn't submit.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    // Keeps the Enter that submits from also adding a line break to the text.
    event.preventDefault();
    submit();
  }

  return (
    <Modal open isCentered width="small" withCloseButton={t('close')} onRequestClose={onClose}>
      <Modal.Header>
        <Modal.Title size="small">{t('stacks_suggestion_dismiss_modal_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <div className={styles.reasons}>
          {reasons.map(([reason, labelKey]) => (
            <Button
              key={reason}
              variant="filled"
              size="large"
              fullWidth
              disabled={pending !== undefined}
              isLoading={pending === reason}
              onClick={() => void dismiss(reason)}
            >
              {t(labelKey)}
            </Button>
          ))}
        </div>
        <h3 className={styles.label}>{t('daily_summary_feedback_category_something_else')}</h3>
        <div className={styles.ownWords}>
          <TextArea
            aria-label={t('daily_summary_feedback_category_something_else')}
            placeholder={t('assist_action_name_placeholder')}
            disabled={pending !== undefined}
            value={text}
            onChange={(event) => setText(event.currentTarget.value)}
            onKeyDown={handleKeyDown}
          />
          <IconButton
            variant="primary"
            aria-label={t('cowork_submit')}
            disabled={pending !== undefined || !text.trim()}
            onClick={submit}
          >
            <UIIcon src={ArrowRight} size="small" />
          </IconButton>
        </div>
      </Modal.Body>
    </Modal>
  );
}
