import { useAtomValue } from 'jotai';
import { type DragEvent, useEffect, useState } from 'react';
import { attachmentLimits } from '#chat-model/attachment-rules.ts';
import { type ChatSource, getChatSourceTitle, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  FileDropOverlay,
  FileSheets,
  FileUploadErrors,
  UploadFileButton,
  useAttachmentSwitches,
  useAttachmentUploads,
} from '#ui/features/attachments/entry.ts';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import * as styles from './builder.css.ts';
import { BuilderSteps } from './builder-steps.tsx';
import type { SourceContents } from './source-contents.ts';
import { SourceIcon } from './source-icon.tsx';

export interface SourcesStepProps {
  titleKey: PlainMessageKey;
  descriptionKey: PlainMessageKey;
  sources: readonly ChatSource[];
  contents: SourceContents;
  onAdd: (source: ChatSource) => void;
  onRemove: (uuid: string) => void;
  onNext: () => void;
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
}: SourcesStepProps) {
  const { t } = useTranslation();
  const { isServerExtractionOn } = useAttachmentSwitches();
  const uploads = useAttachmentUploads({ addSource: onAdd, getSources: () => sources });
  const pending = useAtomValue(uploads.pendingAtom);
  const errors = useAtomValue(uploads.errorsAtom);
  const [isOver, setIsOver] = useState(false);
  useRemoveUnreadable(contents, onRemove);
  const take = (files: Iterable<File>) => void uploads.add([...files]);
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
      <Modal.Body hasVerticalSpacing={false}>
        <section
          className={styles.sources}
          aria-label={t('assistant_ai_tool_sources')}
          onDragOver={(event: DragEvent) => {
            if (!event.dataTransfer.types.includes('Files')) return;
            event.preventDefault();
            setIsOver(true);
          }}
          onDragLeave={({ currentTarget, relatedTarget }) => {
            if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) {
              setIsOver(false);
            }
          }}
          onDrop={(event) => {
            event.preventDefault();
            setIsOver(false);
            take(event.dataTransfer.files);
          }}
        >
          {isOver && <FileDropOverlay />}
          {pending.map(({ id, file, progress }) => (
            <div key={id} className={styles.source}>
              <FileExtensionIcon extension={fileExtension(file.name)} size={24} />
              <span className={styles.sourceName}>{file.name}</span>
              <span className={styles.quiet}>{Math.round(progress)}%</span>
              <RemoveButton name={file.name} onClick={() => uploads.cancel(id)} />
            </div>
          ))}
          {sources.map((source) => {
            const uuid = getChatSourceUuid(source) ?? '';
            const title = getChatSourceTitle(source);
            return (
              <div key={uuid} className={styles.source}>
                <SourceIcon source={source} size={24} />
                <span className={styles.sourceName}>{title}</span>
                <RemoveButton name={title} onClick={() => onRemove(uuid)} />
              </div>
            );
          })}
          {sources.length + pending.length === 0 && (
            <div className={styles.noSources}>
              <FileSheets />
              <span className={styles.noSourcesTitle}>
                {t('compose_sources_empty_state_title_with_size', {
                  size_limit_mb: attachmentLimits.bytes / 1_048_576,
                })}
              </span>
              {t(
                isServerExtractionOn
                  ? 'compose_sources_empty_state_sources_subtitle_expanded'
                  : 'compose_sources_empty_state_sources_subtitle',
              )}
            </div>
          )}
        </section>
        <FileUploadErrors errors={errors} onDismiss={uploads.dismissErrors} />
      </Modal.Body>
      <Modal.Footer>
        <UploadFileButton onFiles={take} />
        <span className={styles.spring} />
        <Button
          variant="primary"
          disabled={sources.length === 0 || pending.length > 0}
          onClick={onNext}
        >
          {t('compose_tones_pane_next')}
        </Button>
      </Modal.Footer>
    </>
  );
}

function RemoveButton({ name, onClick }: { name: string; onClick: () => void }) {
  const { t } = useTranslation();
  return (
    <IconButton
      variant="borderless"
      size="small"
      aria-label={`${t('compose_source_row_remove_button_label')}: ${name}`}
      onClick={onClick}
    >
      <UIIcon src={Close} />
    </IconButton>
  );
}

/** Sources without a text are of no use. Those that could not be asked for may be read later. */
function useRemoveUnreadable(contents: SourceContents, onRemove: (uuid: string) => void): void {
  const { t } = useTranslation();
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of the contents is looked at once
  useEffect(() => {
    const unreadable = [...contents].filter(
      ([, content]) => content.state === 'error' && content.error !== 'request_failed',
    );
    if (unreadable.length === 0) return;
    for (const [uuid] of unreadable) onRemove(uuid);
    showSnackbar({
      title: t('compose_source_auto_removed'),
      accessory: <UIIcon src={Warning} size="small" />,
      timeoutMs: 5000,
    });
  }, [contents]);
}
