import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportNonFatalErrorSilently } from '#runtime/errors/report.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { useCloudChange } from '#ui/page/queries/cloud-query.ts';
import { useConversation } from '../client/conversation-state.ts';
import * as styles from './choice-feedback-modal.css.ts';

export interface ChoiceFeedbackModalProps {
  /** On this machine. The chosen answer is its last one. */
  conversationId: string;
  onClose: () => void;
}

/** Asks why the user has preferred an answer. They needn't say. */
export function ChoiceFeedbackModal({ conversationId, onClose }: ChoiceFeedbackModalProps) {
  const { t } = useTranslation();
  const { conversation } = useConversation(conversationId);
  const [text, setText] = useState('');
  const feedback = useCloudChange('contextEngineAssistApiFeedback');
  const submit = async () => {
    const { serverConversationId, assistRequestId, spanId, braintrustProjectName } =
      conversation ?? {};
    try {
      await feedback.mutateAsync({
        feedback: text.trim(),
        tags: ['compare_mode'],
        ...(serverConversationId && { conversation_id: serverConversationId }),
        ...(assistRequestId && { request_id: assistRequestId }),
        ...(spanId && { span_id: spanId }),
        ...(braintrustProjectName && { braintrust_project_name: braintrustProjectName }),
      });
      onClose();
      showSnackbar({ title: t('feedback_received') });
    } catch (error) {
      reportNonFatalErrorSilently(ensureErrorObject(error), 'feedback_failed');
      // The text stays for another try.
      showSnackbar({ title: t('feedback_failed') });
    }
  };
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
          disabled={!text.trim() || feedback.isPending}
          onClick={() => void submit()}
        >
          {t('conversation_feedback_compare_mode_submit_button')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
