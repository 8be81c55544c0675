/*
 * Lets the user gather sources, from the picker or by uploading files, before going on. The list
 * belongs to the caller: the picker and the uploads both add through onAdd, and removals go
 * through onRemove. The loaded contents are watched as well, and a source that turns out to have
 * no usable text is taken out again with a notice.
 */
import { useAtomValue } from 'jotai';
import { useEffect } from 'react';
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { UploadFileButton, useAttachmentUploads } from '#ui/features/attachments/entry.ts';
import { SourcesPicker } from '#ui/features/sources/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import * as styles from './builder.css.ts';
import { BuilderSteps } from './builder-steps.tsx';
import type { SourceContents } from './source-contents.ts';

export interface SourcesStepProps {
  titleKey: PlainMessageKey;
  descriptionKey: PlainMessageKey;
  sources: readonly ChatSource[];
  /**
   * Its keys are the ids that onRemove takes.
   */
  contents: SourceContents;
  onAdd: (source: ChatSource) => void;
  onRemove: (uuid: string) => void;
  onNext: () => void;
  logComposeEvent: LogComposeEvent;
}

/** From what the template or the tone is made. */
export function SourcesStep({
  titleKey,
  descriptionKey,
  sources,
  contents,
  onAdd,
  onRemove,
  onNext,
  logComposeEvent,
}: SourcesStepProps) {
  const { t } = useTranslation();
  // Uploads add to the same list as the picker, so the step needs no separate handling of finished
  // files.
  const uploads = useAttachmentUploads({ addSource: onAdd, getSources: () => sources });
  // Uploads that are still pending hold back the next button even if there are sources: with one
  // source in the list and one file on its way, the user has to wait.
  const isReading = useAtomValue(uploads.pendingAtom).length > 0;
  useRemoveUnreadable(contents, onRemove);
  return (
    <>
      <Modal.Header hasBottomSpacing="title-standard">
        <div className={styles.head}>
          <BuilderSteps current="sources" />
          <div>
            <Modal.Title size="medium">{t(titleKey)}</Modal.Title>
            <div className={styles.description}>{t(descriptionKey)}</div>
          </div>
        </div>
      </Modal.Header>
      <SourcesPicker
        sources={sources}
        onAdd={onAdd}
        onRemove={onRemove}
        uploads={uploads}
        logComposeEvent={logComposeEvent}
      />
      <Modal.Footer>
        <UploadFileButton onFiles={(files) => void uploads.add(files)} />
        <span className={styles.spring} />
        <Button variant="primary" disabled={sources.length === 0 || isReading} onClick={onNext}>
          {t('compose_tones_pane_next')}
        </Button>
      </Modal.Footer>
    </>
  );
}

/** Sources without a text are of no use. Those that could not be asked for may be read later. */
function useRemoveUnreadable(contents: SourceContents, onRemove: (uuid: string) => void): void {
  const { t } = useTranslation();
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of the contents is looked at once
  useEffect(() => {
    // Sources that are still loading stay, and so do those whose request failed. Of three sources,
    // one loading, one with 'request_failed' and one with another error, only the third is
    // removed.
    const unreadable = [...contents].filter(
      ([, content]) => content.state === 'error' && content.error !== 'request_failed',
    );
    // The contents change with each text that arrives; without this return the notice would come
    // up each time, though nothing was removed.
    if (unreadable.length === 0) return;
    // The notice comes after the loop, so several removals at once show it a single time.
    for (const [uuid] of unreadable) onRemove(uuid);
    showSnackbar({
      title: t('compose_source_auto_removed'),
      accessory: <UIIcon src={Warning} size="small" />,
      timeoutMs: 5000,
    });
  }, [contents]);
}
