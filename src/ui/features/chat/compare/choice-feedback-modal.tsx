/*
 * Shows a dialog with one text field and sends what is typed there as feedback on a compared
 * answer. The ids that the feedback refers to are read from the followed conversation, while the
 * text lives only in the dialog's own state. The parent decides whether the dialog exists, so
 * every way out goes through `onClose`.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { useSendFeedback } from '#ui/features/answers/entry.ts';
import { useConversation } from '../client/conversation-state.ts';
import * as styles from './choice-feedback-modal.css.ts';

export interface ChoiceFeedbackModalProps {
  /** The conversation's id on this machine. The chosen answer is its last one. */
  conversationId: string;
  /**
   * Called by the cancel button and by the modal's own request to close, and handed to
   * `useSendFeedback` as well.
   */
  onClose: () => void;
}

/** Asks why the user has preferred an answer. They needn't say. */
export function ChoiceFeedbackModal({ conversationId, onClose }: ChoiceFeedbackModalProps) {
  const { t } = useTranslation();
  const { conversation } = useConversation(conversationId);
  // Once anything is typed, even a space, a click on the overlay no longer closes the dialog, so a
  // stray click can't discard the text. Sending needs more than white space.
  const [text, setText] = useState('');
  // The conversation is undefined until it has been read; the empty object then makes each of
  // these undefined instead of throwing.
  const { serverConversationId, assistRequestId, spanId, braintrustProjectName } =
    conversation ?? {};
  const { send, isSending } = useSendFeedback(
    {
      conversationId: serverConversationId,
      requestId: assistRequestId,
      spanId,
      braintrustProjectName,
    },
    onClose,
  );
  const title = t('conversation_feedback_compare_mode_modal_title');
  return (
    <Modal
      open
      isCentered
      width="small"
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
      shouldCloseOnOverlayClick={!text}
    >
      <Modal.Header>
        <Modal.Title size="small">{title}</Modal.Title>
        <p className={styles.hint}>{t('conversation_feedback_compare_mode_modal_subtitle')}</p>
      </Modal.Header>
      <Modal.Body>
        <TextArea
          autoFocus
          rows={3}
          maxRows={8}
          aria-label={title}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
      </Modal.Body>
      <Modal.Footer>
        <Button variant="borderless" onClick={onClose}>
          {t('cancel')}
        </Button>
        <Button
          variant="primary"
          disabled={!text.trim() || isSending}
          onClick={() => void send({ feedback: text.trim(), tags: ['compare_mode'] })}
        >
          {t('conversation_feedback_compare_mode_submit_button')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
