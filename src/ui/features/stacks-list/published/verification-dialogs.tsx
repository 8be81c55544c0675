/*
 * Shows the two modals that change a verification: one edits the exact queries for which a piece
 * of content is the answer, the other asks before the verification is taken away. Both send their
 * request through use-verifications.ts and, once it succeeds, show a snackbar, report the change
 * and tell the parent through `onSaved` or `onRemoved`. A failed request keeps the dialog open
 * with an error text, so that the user can try again. The parent owns the list, and decides
 * whether a dialog is there at all.
 */
import { useEffect, useId, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { CurationRecord } from '#api/records/search-hit.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { SnackbarTone } from '#ui/design/snackbar/snackbar-parts.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import {
  verificationCreatedEvent,
  verificationRemovalCancelEvent,
  verificationRemovalStartEvent,
  verificationRemovedEvent,
  verificationUpdatedEvent,
} from '#ui/features/stacks/entry.ts';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import * as styles from './published-content.css.ts';
import { removeVerification, saveVerification, type VerifiedContent } from './use-verifications.ts';

const veskActionSurface = 'published_content_verifications';

interface DialogProps {
  content: VerifiedContent;
  /** Takes the dialog away. */
  onClose: () => void;
}

/** The queries for which the content is the right answer, one a line. */
export function EditVerificationDialog({
  content,
  onClose,
  onSaved,
}: DialogProps & { onSaved: (curation: CurationRecord | undefined) => void }) {
  const { t } = useTranslation();
  const isShown = useIsShown();
  const { reportQepEvent } = useAnalytics();
  const { uuid, title, connectorName: connector, curation } = content;
  const fieldId = useId();
  // Read once, when the dialog mounts: a later change of `content` doesn't overwrite what the user
  // has typed. Content without queries starts with an empty field.
  const [text, setText] = useState(curation?.exact_queries?.join('\n') ?? '');
  const [isSaving, setIsSaving] = useState(false);
  const [hasFailed, setHasFailed] = useState(false);

  async function save() {
    // Trims the lines and drops duplicates and blanks, in the order of first appearance: 'a', ' a
    // ', '' and 'b' on four lines give ['a', 'b']. Trimming has to come before the Set, or 'a' and
    // ' a ' would count as two. The result may be empty, and is then sent as an empty list.
    const queries = [...new Set(text.split('\n').map((line) => line.trim()))].filter(Boolean);
    setIsSaving(true);
    setHasFailed(false);
    try {
      const saved = await saveVerification(content, queries);
      showSnackbar({
        title: t('verify_content_save_success'),
        accessory: <SnackbarTone tone="success" />,
      });
      // Looks at the same `curation` by which saveVerification picks its route, so the event tells
      // an update from a creation just as the request did.
      const buildEvent = curation ? verificationUpdatedEvent : verificationCreatedEvent;
      const event = buildEvent({
        veskCurationType: 'verification',
        veskVerificationQueryCount: queries.length,
        resultUuid: uuid,
        title,
        connector,
        veskActionSurface,
        curatedExactQueries: queries.join(','),
      });
      reportQepEvent(event);
      // Not tied to the check below: the parent's list has to learn of the save even when the user
      // has closed the dialog. `saved` is undefined when the answer holds no curation.
      onSaved(saved);
      // The user may have closed it meanwhile, and be in another one.
      if (isShown.current) onClose();
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), 'Failed to save a verification');
      // Only a failure clears `isSaving`, since a success takes the dialog away instead. `text` is
      // left alone, so the user can save again without typing anew.
      setHasFailed(true);
      setIsSaving(false);
    }
  }

  return (
    <Modal open isCentered withCloseButton={t('close_modal_aria')} onRequestClose={onClose}>
      <Modal.Header>
        <Modal.Title size="small">{title}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <label htmlFor={fieldId} className={styles.label}>
          {t('verification_queries_label')}
        </label>
        <TextArea
          id={fieldId}
          autoFocus
          rows={4}
          maxRows={12}
          isInvalid={hasFailed}
          value={text}
          onChange={(event) => setText(event.currentTarget.value)}
        />
        {hasFailed && (
          <p role="alert" className={styles.error}>
            {t('something_went_wrong')}
          </p>
        )}
      </Modal.Body>
      <Modal.Footer>
        <Button variant="opacity" onClick={onClose}>
          {t('cancel')}
        </Button>
        <Button variant="primary" isLoading={isSaving} onClick={() => void save()}>
          {t('save')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

/**
 * Reports the start when it opens, then a cancellation or a completed removal. A failed removal
 * goes to the log and shows in the dialog.
 */
export function RemoveVerificationDialog({
  content,
  onClose,
  onRemoved,
}: DialogProps & { onRemoved: () => void }) {
  const { t } = useTranslation();
  const isShown = useIsShown();
  const { reportQepEvent } = useAnalytics();
  const { uuid, title, connectorName: connector } = content;
  const [isRemoving, setIsRemoving] = useState(false);
  const [hasFailed, setHasFailed] = useState(false);
  // What the three removal events share. The object is new on each render, so as a dependency of
  // the effect below it would report the start after each of them.
  const facts = {
    veskCurationType: 'verification',
    resultUuid: uuid,
    connector,
    veskActionSurface,
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each time that it opens.
  useEffect(() => {
    reportQepEvent(verificationRemovalStartEvent(facts));
  }, []);

  // Serves the cancel button and the modal's `onRequestClose` alike, so that both ways of
  // dismissing the dialog are reported.
  function cancel() {
    reportQepEvent(verificationRemovalCancelEvent(facts));
    onClose();
  }

  async function remove() {
    setIsRemoving(true);
    setHasFailed(false);
    try {
      // Throws when the cloud answers without success, which skips the snackbar, the event and
      // `onRemoved`: the row then stays in the list.
      await removeVerification(uuid);
      showSnackbar({
        title: t('verify_content_remove_success'),
        accessory: <SnackbarTone tone="success" />,
      });
      reportQepEvent(verificationRemovedEvent({ ...facts, title }));
      onRemoved();
      if (isShown.current) onClose();
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), 'Failed to remove a verification');
      setHasFailed(true);
      // Enables the remove button again. It is disabled while the request runs, so that a second
      // click can't send another.
      setIsRemoving(false);
    }
  }

  return (
    <Modal
      open
      isCentered
      width="small"
      withCloseButton={t('close_modal_aria')}
      onRequestClose={cancel}
    >
      <Modal.Header>
        <Modal.Title size="small">{t('verify_content_remove_modal_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <Text color="subtle">{t('verify_content_modal_confirm_remove_body', { title })}</Text>
        {hasFailed && (
          <p role="alert" className={styles.error}>
            {t('verify_content_remove_failed')}
          </p>
        )}
      </Modal.Body>
      <Modal.Footer>
        {isRemoving && <Spinner size="small" aria-valuetext={t('loading')} />}
        <Button variant="opacity" onClick={cancel}>
          {t('verify_content_modal_cancel')}
        </Button>
        <Button
          variant="primary"
          tone="destructive"
          disabled={isRemoving}
          onClick={() => void remove()}
        >
          {t('verify_content_modal_remove')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
