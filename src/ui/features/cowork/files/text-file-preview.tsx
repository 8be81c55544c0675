/*
 * Joins what an open text file needs: one hook for its content and edits, one that watches for
 * newer revisions, and one that asks before edits are lost. The file goes into useTextFile first,
 * and the place that this hook returns is what the watcher and the comparison go by. Below the
 * header stands the comparison, a spinner, an error or the editor. The comparison comes first, so
 * it can be seen even when the text is loading or has failed.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { FileDiffView } from './file-diff-view.tsx';
import { FilePreviewHeader, type FilePreviewHeaderProps } from './file-preview-header.tsx';
import type { FilePreviewPaneProps } from './file-preview-pane.tsx';
import * as styles from './files.css.ts';
import type { OpenedFile } from './find-moved.ts';
import { TextEditorView } from './text-editor-view.tsx';
import { useExternalFileChanges } from './use-external-file-changes.ts';
import { useKeepEdits } from './use-keep-edits.tsx';
import { useTextFile } from './use-text-file.ts';

export interface TextFilePreviewProps
  extends Pick<FilePreviewPaneProps, 'onSelectLines' | 'leaveRef'> {
  opened: OpenedFile;
  /** Gets where the file is when somebody has looked. */
  onFind: (place: OpenedFile) => void;
  /**
   * The two that are left out are made here, from the state of the file.
   */
  header: Omit<FilePreviewHeaderProps, 'onEdit' | 'editing'>;
  /** Stays as it was when the file gets another ending: the editor holds what isn't saved yet. */
  isMarkdown: boolean;
}

/** A text that can be edited in place, or compared with how it was. */
export function TextFilePreview({
  opened: openedFirst,
  header,
  isMarkdown,
  onSelectLines,
  onFind,
  leaveRef,
}: TextFilePreviewProps) {
  const { t } = useTranslation();
  const { fileName, showsChanges, onToggleChanges } = header;
  const file = useTextFile(openedFirst, isMarkdown);
  const { opened, state, hasEdits } = file;
  // Until the file is ready there is no revision, and the watcher doesn't ask. What it finds
  // counts only for the revision that it was given.
  const watch = useExternalFileChanges(
    opened,
    state.status === 'ready' ? state.revision : undefined,
    onFind,
  );
  const askBeforeLoss = useKeepEdits(hasEdits, leaveRef);
  // When this is false the header gets neither onEdit nor editing, so no editing can begin, be
  // saved or be cancelled from there.
  const canEdit = state.status === 'ready' && !state.isReadOnly;

  return (
    <>
      <FilePreviewHeader
        {...header}
        onEdit={
          canEdit
            ? () => {
                // The comparison takes the place of the editor, so it has to close first, or the
                // editing would go on unseen.
                if (showsChanges) onToggleChanges?.();
                file.edit();
              }
            : undefined
        }
        editing={
          canEdit && state.isEditing
            ? {
                hasEdits,
                isSaving: state.isSaving,
                onCancel: file.cancel,
                async onSave() {
                  await file.save();
                  // Perhaps somebody was faster.
                  await watch.look();
                },
              }
            : undefined
        }
      />
      {showsChanges ? (
        <FileDiffView opened={opened} fileName={fileName} />
      ) : state.status === 'loading' ? (
        <div className={styles.message} role="status">
          <Spinner size="small" aria-valuetext={t('cowork_markdown_loading')} />
        </div>
      ) : state.status === 'failed' ? (
        <div className={styles.message} role="alert">
          {t(state.messageKey)}
        </div>
      ) : (
        <TextEditorView
          fileName={fileName}
          isMarkdown={isMarkdown}
          isEditing={state.isEditing}
          hasSaveFailed={state.hasSaveFailed}
          content={file.content}
          fileText={state.saved}
          onWrite={file.write}
          editorRef={file.editorRef}
          onSelectLines={onSelectLines}
          hasChanged={watch.hasChanged}
          onRefresh={() => askBeforeLoss(() => void file.load())}
        />
      )}
    </>
  );
}
