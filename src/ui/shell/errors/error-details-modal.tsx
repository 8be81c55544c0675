import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import * as styles from './errors.css.ts';

export interface ErrorDetailsModalProps {
  error: Error;
  /** What the user has read before. */
  summary: string;
  onBack: () => void;
}

/** Name, message and stack of an error, for the makers' own people. */
export function ErrorDetailsModal({ error, summary, onBack }: ErrorDetailsModalProps) {
  const { t } = useTranslation();
  return (
    <Modal open onRequestClose={onBack}>
      <Modal.Header>
        <Modal.Title>{t('error_details')}</Modal.Title>
        <Text color="subtle">{summary}</Text>
      </Modal.Header>
      <Modal.Body>
        <pre className={styles.details}>
          {`${error.name}: ${error.message}`}
          {error.stack && (
            // Another one in each build, which no recording should tell apart.
            <span className={redactRecordingClassName}>{`\n\n${error.stack}`}</span>
          )}
        </pre>
      </Modal.Body>
      <Modal.Footer>
        <Button variant="primary" onClick={onBack}>
          {t('back')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
