/*
 * Collects what the user thinks of an answer: any number of categories, a text that is required
 * and, for employees, a ticket title. The outer component mounts the form only while it is open,
 * and the form keeps all input in its own state. On submit the input is joined with the caller's
 * tags and log and handed to useSendFeedback, which adds the ids of the answer. That hook calls
 * onClose after a success and leaves the form as it is after a failure.
 */
import { useState } from 'react';
import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { OptionChip } from '#ui/design/chip/option-chip.tsx';
import { Message } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './feedback.css.ts';
import { FeedbackDisclaimer } from './feedback-disclaimer.tsx';
import { type RatedAnswer, useSendFeedback } from './use-send-feedback.ts';

/**
 * The order here is the order of the chips. Each value is sent as a tag and is also part of a
 * message key, so a new one needs its own translated label.
 */
const categories = [
  'incorrect_answer',
  'incorrect_summary',
  'incorrect_search_results',
  'incorrect_behavior',
  'low_quality_draft',
  'formatting_issues',
  'latency',
  'feature_request',
  'other',
] as const;

/**
 * Derived from the list, so that the two can't drift apart.
 */
type Category = (typeof categories)[number];

/**
 * For 'latency' this gives 'conversation_feedback_latency_category_label'. The return type makes
 * the compiler refuse a category whose key isn't among the plain messages.
 */
const labelOf = (category: Category): PlainMessageKey =>
  `conversation_feedback_${category}_category_label`;

export interface AnswerFeedbackModalProps extends RatedAnswer {
  isOpen: boolean;
  onClose: () => void;
  /** What was said, for conversations that the cloud doesn't keep. */
  manualConversationLog?: unknown;
  /** The answer as the user reads it. */
  quotedText?: string | undefined;
  /** Tags that are sent beside the categories that the user chooses. */
  extraTags?: readonly string[];
  /**
   * Joined to the title the user typed, or sent as the title by itself where none was typed.
   */
  ticketTitleSuffix?: string | undefined;
  logComposeEvent?: LogComposeEvent | undefined;
}

/** What was wrong with an answer, in the user's words. */
export function AnswerFeedbackModal({ isOpen, ...others }: AnswerFeedbackModalProps) {
  // Closing unmounts the form, so text, categories and title are gone and the next opening starts
  // empty.
  return isOpen ? <OpenFeedback {...others} /> : null;
}

function OpenFeedback({
  onClose,
  manualConversationLog,
  quotedText,
  extraTags = [],
  ticketTitleSuffix,
  ...answer
}: Omit<AnswerFeedbackModalProps, 'isOpen'>) {
  const { t } = useTranslation();
  // Only a definite true shows the field for the ticket title; any other result counts as no
  // employee.
  const isEmployee = isEmployeeAccount(useAccount()) === true;
  const [chosen, setChosen] = useState<readonly Category[]>([]);
  const [text, setText] = useState('');
  const [ticketTitle, setTicketTitle] = useState('');
  // The remaining props name the answer. As onClose is the callback for success, a failed sending
  // keeps the dialog open with everything typed.
  const { send, isSending } = useSendFeedback(answer, onClose);

  const submit = () => {
    // A typed ' Slow ' with the suffix 'Beta' becomes 'Slow – Beta'. Empty parts are dropped
    // first, so no dash stands alone, and with neither part the title is empty and isn't sent.
    const title = [ticketTitle.trim(), ticketTitleSuffix].filter(Boolean).join(' – ');
    // A log is left out only when it is undefined; null or an empty list would still be sent. The
    // chosen categories come before the caller's tags, and duplicates between them stay.
    return send({
      feedback: text.trim(),
      tags: [...chosen, ...extraTags],
      ...(manualConversationLog !== undefined && { conversation_log: manualConversationLog }),
      ...(title && { ticket_title: title }),
    });
  };
  // A click beside the dialog closes it only while the text is empty, so a stray click can't
  // discard what was written. Even a single space counts here, whereas the submit button wants
  // text that isn't blank. Chosen chips alone don't hold the dialog open.
  return (
    <Modal
      open
      isCentered
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
      shouldCloseOnOverlayClick={!text}
    >
      <Modal.Header>
        <Modal.Title size="medium">{t('conversation_feedback_modal_title')}</Modal.Title>
        <p className={styles.hint}>{t('conversation_feedback_modal_subtitle')}</p>
      </Modal.Header>
      <Modal.Body hasVerticalSpacing={false}>
        {quotedText && (
          <div className={styles.about}>
            <UIIcon src={Message} size="small" className={styles.aboutSign} />
            <span className={styles.aboutText}>
              {markdownToPlainText(quotedText, { keepsLines: true, keepsBrackets: true })}
            </span>
          </div>
        )}
        <fieldset className={styles.group}>
          <legend className={styles.label}>
            {t('conversation_feedback_category_section_label')}
          </legend>
          <div className={styles.chips}>
            {categories.map((category) => {
              // A second click on a chip takes its category out again. New ones go to the end, so
              // tags are sent in the order of choosing, not in that of the chips.
              const isChosen = chosen.includes(category);
              return (
                <OptionChip
                  key={category}
                  isSelected={isChosen}
                  onClick={() =>
                    setChosen(
                      isChosen ? chosen.filter((it) => it !== category) : [...chosen, category],
                    )
                  }
                >
                  <Chip.Content>{t(labelOf(category))}</Chip.Content>
                </OptionChip>
              );
            })}
          </div>
        </fieldset>
        <div className={styles.label}>
          {t('conversation_feedback_modal_feedback_label')}
          <span className={styles.required}>{t('conversation_feedback_modal_required')}</span>
        </div>
        <TextArea
          autoFocus
          rows={4}
          maxRows={12}
          required
          aria-label={t('conversation_feedback_modal_feedback_label')}
          placeholder={t('conversation_feedback_modal_feedback_placeholder')}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
        {isEmployee && (
          <>
            <div className={styles.label}>
              {t('conversation_feedback_modal_ticket_title_label')}
            </div>
            <TextInput.Container>
              <TextInput.Input
                aria-label={t('conversation_feedback_modal_ticket_title_label')}
                placeholder={t('conversation_feedback_modal_ticket_title_placeholder')}
                value={ticketTitle}
                onChange={(event) => setTicketTitle(event.target.value)}
              />
            </TextInput.Container>
          </>
        )}
        <FeedbackDisclaimer className={styles.smallPrint} />
      </Modal.Body>
      <Modal.Footer>
        <Button variant="borderless" onClick={onClose}>
          {t('cancel')}
        </Button>
        <Button
          variant="primary"
          disabled={!text.trim() || isSending}
          onClick={() => void submit()}
        >
          {t('conversation_feedback_modal_submit_button')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
