/*
 * Wraps the sources picker in a modal with an upload button and a Done button in its footer. The
 * modal keeps no list of its own: sources come in as props, and changes go straight out through
 * onAdd and onRemove, so Done merely closes.
 */
import { useAtomValue } from 'jotai';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { type AttachmentUploads, UploadFileButton } from '#ui/features/attachments/entry.ts';
import * as styles from './add-sources-modal.css.ts';
import { SourcesPicker, type SourcesPickerProps } from './sources-picker.tsx';

export interface AddSourcesModalProps extends SourcesPickerProps {
  /**
   * Narrows the picker's optional uploads to a required one, as the footer and the pending check
   * use it directly.
   */
  uploads: AttachmentUploads;
  /** A new source takes the place of the former ones. */
  singleSelect?: boolean;
  /** Tells why what was chosen won't do. */
  errorMessage?: string | undefined;
  onClose: () => void;
}

export function AddSourcesModal({
  onClose,
  singleSelect = false,
  errorMessage,
  ...picker
}: AddSourcesModalProps) {
  const { t } = useTranslation();
  // Read from the rest object instead of being split off above, so that the spread below still
  // hands them to the picker.
  const { uploads, sources, onAdd, onRemove } = picker;
  // Formers go first. If the new source has the same id as a former one, adding it before the
  // removals would take it away again.
  const replace = (source: ChatSource) => {
    for (const former of sources) onRemove(getChatSourceUuid(former) ?? '');
    onAdd(source);
  };
  // Done stays disabled while at least one upload is pending.
  const isReading = useAtomValue(uploads.pendingAtom).length > 0;
  return (
    <Modal
      open
      isCentered
      width={694}
      withCloseButton={t('close_modal_aria')}
      // The field takes the keyboard.
      shouldFocusAfterRender={false}
      onRequestClose={onClose}
    >
      <Modal.Header>
        <Modal.Title size="small">{t('compose_sources_header')}</Modal.Title>
      </Modal.Header>
      <SourcesPicker {...picker} onAdd={singleSelect ? replace : onAdd} />
      {errorMessage && (
        <p role="alert" className={styles.error}>
          {errorMessage}
        </p>
      )}
      <Modal.Footer hasTopBorder>
        <div className={styles.foot}>
          <UploadFileButton onFiles={(files) => void uploads.add(files)} />
          <span className={styles.spring} />
          <Button variant="primary" disabled={isReading} onClick={onClose}>
            {t('done')}
          </Button>
        </div>
      </Modal.Footer>
    </Modal>
  );
}
