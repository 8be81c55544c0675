/*
 * Shows a search field above the list of chosen sources, or an empty state while there are none,
 * and takes files dropped anywhere on it. The parent owns the sources: choices from the search and
 * the tabs button pass through one function that logs and then calls onAdd, and removals go the
 * same way to onRemove. Files take another path, into the uploads object, whose atoms supply the
 * pending rows and the errors. Without uploads the drop handlers, tabs button, caption and empty
 * state are all left out.
 */
import { atom, useAtomValue } from 'jotai';
import { type DragEvent, type ReactNode, useMemo, useState } from 'react';
import { attachmentLimits, fileTypeCategoryOf } from '#chat-model/attachment-rules.ts';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  type AttachmentUploads,
  ComposeFileDropOverlay,
  FileSheets,
  FileUploadErrors,
  useAttachmentSwitches,
} from '#ui/features/attachments/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { addSourceClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { toShownResult } from '../rows/shown-source.ts';
import { SourceRow, UploadRow } from '../rows/source-rows.tsx';
import { SourcesSearchField } from '../search/sources-search.tsx';
import { isSupportedSource } from '../search/supported-sources.ts';
import { TabsButton } from '../tabs/tabs-button.tsx';
import { sourceRemovedEvent, sourceSearchQueryEvent } from './picker-events.ts';
import * as styles from './sources-picker.css.ts';

/**
 * The list is controlled: the picker calls onAdd and onRemove, and shows a change once the parent
 * passes new sources.
 */
export interface SourcesPickerProps {
  sources: readonly ChatSource[];
  onAdd: (source: ChatSource) => void;
  onRemove: (uuid: string) => void;
  /** Without them there are only documents that the search finds, in a form with other fields. */
  uploads?: AttachmentUploads;
  logComposeEvent: LogComposeEvent;
  /** The only extensions of files that are wanted, such as "pdf". */
  allowedExtensions?: readonly string[];
  /** Also takes links of which the search knows nothing. */
  allowUningestedUrlsAsSources?: boolean;
  /** Offers single files of shared folders, for those who can send them by their ids. */
  scopedFolderSearchEnabled?: boolean;
  /** Stands below everything else in the picker. */
  children?: ReactNode;
}

/**
 * One shared empty atom lets the hooks below run on each render even without uploads. Made inside
 * the component, it would be a new atom each time, and the subscription would change with it.
 */
const noneAtom = atom<readonly never[]>([]);

/** Where users gather what the assistant is to read: documents, links and files. */
export function SourcesPicker({
  sources,
  onAdd,
  onRemove,
  uploads,
  logComposeEvent,
  allowedExtensions,
  allowUningestedUrlsAsSources = false,
  scopedFolderSearchEnabled = false,
  children,
}: SourcesPickerProps) {
  const { t } = useTranslation();
  const pending = useAtomValue(uploads?.pendingAtom ?? noneAtom);
  const errors = useAtomValue(uploads?.errorsAtom ?? noneAtom);
  // The handlers are attached only when there are uploads, so without them isOver stays false.
  const { isOver, handlers } = useFileTarget((files) => void uploads?.add(files));
  // A source without an id yields an empty array, which flatMap drops, so the set holds ids alone.
  // The memo keeps the same set until the sources change.
  const existingSourcesUUIDs = useMemo(
    () => new Set(sources.flatMap((source) => getChatSourceUuid(source) ?? [])),
    [sources],
  );
  // Pending uploads count as well, so the first file replaces the empty state as soon as it is
  // pending: 0 sources and 1 upload give 1.
  const count = sources.length + pending.length;

  // The log entry is written before the parent hears of the source. Search and tabs differ just in
  // the properties they pass.
  const add = (source: ChatSource, properties: Record<string, string>) => {
    logComposeEvent(addSourceClickEvent(properties));
    onAdd(source);
  };
  // Used by both the rows and the tabs button, so either way of removing is logged. Cancelling an
  // upload doesn't pass through here.
  const remove = (uuid: string) => {
    logComposeEvent(sourceRemovedEvent());
    onRemove(uuid);
  };
  return (
    <section
      className={styles.picker}
      aria-label={t('compose_sources_search_title')}
      {...(uploads && handlers)}
    >
      {isOver && count > 0 && <ComposeFileDropOverlay />}
      <SourcesSearchField
        existingSourcesUUIDs={existingSourcesUUIDs}
        isSearchResultSupported={(source) => isSupportedSource(source, allowedExtensions)}
        allowUningestedUrlsAsSources={allowUningestedUrlsAsSources}
        scopedFolderSearchEnabled={scopedFolderSearchEnabled}
        closeResultsOnDragDrop={isOver}
        isQuiet={!uploads}
        onSearch={(query) => logComposeEvent(sourceSearchQueryEvent(query))}
        onAdd={(source) => {
          // The type comes from what the search knows of the source; one without such a record
          // passes undefined on to the category lookup.
          const fileType = fileTypeCategoryOf(toShownResult(source)?.fileTypeInfo?.id);
          add(source, { actionType: 'search', fileType });
        }}
      >
        {uploads && (
          <TabsButton
            sources={sources}
            onAdd={(tab) => add(tab, { actionType: 'browser_tab', fileType: 'url' })}
            onRemove={remove}
          />
        )}
      </SourcesSearchField>
      {count > 0 ? (
        <>
          {uploads && (
            <div className={styles.caption}>{t('compose_add_sources_count', { count })}</div>
          )}
          <ul className={styles.rows}>
            {pending.map((upload) => (
              <UploadRow
                key={upload.id}
                upload={upload}
                onCancel={() => uploads?.cancel(upload.id)}
              />
            ))}
            {sources.map((source) => {
              // The id serves as the row's key and as the argument for removal, so a source
              // without one gets no row.
              const uuid = getChatSourceUuid(source);
              return uuid && <SourceRow key={uuid} source={source} onRemove={() => remove(uuid)} />;
            })}
          </ul>
        </>
      ) : (
        uploads && <EmptyPicker isOver={isOver} allowedExtensions={allowedExtensions} />
      )}
      {uploads && errors.length > 0 && (
        <FileUploadErrors errors={errors} onDismiss={uploads.dismissErrors} />
      )}
      {children}
    </section>
  );
}

/**
 * Fills the picker while nothing is chosen. During a drag it changes its own title and look, which
 * is why the overlay above is limited to a list with entries. Given extensions replace the general
 * hint: "pdf" and "docx" read "PDF, DOCX".
 */
function EmptyPicker({
  isOver,
  allowedExtensions,
}: { isOver: boolean } & Pick<SourcesPickerProps, 'allowedExtensions'>) {
  const { t } = useTranslation();
  const { isServerExtractionOn } = useAttachmentSwitches();
  return (
    <div className={styles.empty} data-is-over={isOver}>
      <FileSheets />
      <span className={styles.emptyTitle}>
        {isOver
          ? t('compose_assistant_file_uploader_dnd_title')
          : t('compose_sources_empty_state_title_with_size', {
              size_limit_mb: attachmentLimits.bytes / 1_048_576,
            })}
      </span>
      <span className={styles.emptyText}>
        {allowedExtensions?.join(', ').toUpperCase() ??
          t(
            isServerExtractionOn
              ? 'compose_sources_empty_state_sources_subtitle_expanded'
              : 'compose_sources_empty_state_sources_subtitle',
          )}
      </span>
    </div>
  );
}

/** The page around must not take what is dropped here. */
function useFileTarget(onFiles: (files: File[]) => void) {
  // Tells whether files hover over the element; it drives both the highlight and the closing of
  // the search results.
  const [isOver, setIsOver] = useState(false);
  return {
    isOver,
    handlers: {
      onDragOver(event: DragEvent<HTMLElement>) {
        // Dragged text or links carry no "Files" type and are left to the handlers further up.
        if (!event.dataTransfer.types.includes('Files')) return;
        // Browsers allow a drop only where dragover has been cancelled; without this, onDrop would
        // not run.
        event.preventDefault();
        event.stopPropagation();
        setIsOver(true);
      },
      onDragLeave(event: DragEvent<HTMLElement>) {
        const { currentTarget, relatedTarget } = event;
        event.stopPropagation();
        // dragleave also fires when the pointer moves onto a child. relatedTarget is the node
        // being entered, so the state is cleared only if that lies outside; it is null when the
        // pointer leaves the window, which clears it too. Without this check the highlight would
        // flicker over each child.
        if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) {
          setIsOver(false);
        }
      },
      onDrop(event: DragEvent<HTMLElement>) {
        // Keeps the browser from opening the dropped file in place of the page.
        event.preventDefault();
        event.stopPropagation();
        setIsOver(false);
        const files = [...event.dataTransfer.files];
        // A drop may hold no files, such as dragged text; then nothing is uploaded.
        if (files.length > 0) onFiles(files);
      },
    },
  };
}
