/*
 * Renders the picker's two kinds of rows: sources already added, and files still uploading. An
 * added source that the search found has its content loaded as soon as its row shows, so a failure
 * appears there together with a retry button. An upload row shows name, size and progress instead,
 * and its close button cancels. Neither kind changes the list itself; both call back to the
 * parent.
 */
import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import type { PendingUpload } from '#chat-model/attachment-rules.ts';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { formatFileSize } from '#runtime/text/file-size.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Close, Info } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ProgressBar } from '#ui/design/progress/progress-bar.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { FilmMatches } from '#ui/features/search/entry.ts';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import { loadSourceContent } from '../contents/load-source-content.ts';
import { ChatSourceIcon } from './chat-source-icon.tsx';
import { nameOfSource, toShownResult } from './shown-source.ts';
import * as listStyles from './source-list.css.ts';
import * as styles from './source-row.css.ts';
import { SourceTexts } from './source-texts.tsx';

/** A source that has been added. */
export function SourceRow({ source, onRemove }: { source: ChatSource; onRemove: () => void }) {
  const { t } = useTranslation();
  // For files, tabs and other types that aren't in foundTypes, showing the row starts no load.
  const { isUnreadable, retry } = useReadability(source);
  const label = t('compose_source_row_remove_button_label');
  // Undefined for a source without a search record; the film matches are then left out.
  const result = toShownResult(source);
  return (
    <li className={styles.row}>
      <span className={styles.icon}>
        <ChatSourceIcon source={source} size={24} />
      </span>
      <SourceTexts
        source={source}
        notice={
          isUnreadable ? (
            <span className={styles.failure}>{t('compose_source_content_load_error')}</span>
          ) : undefined
        }
      />
      {result?.transcriptHighlights && <FilmMatches result={result} />}
      {source.type === 'local_file_content' && <UploadHint />}
      {isUnreadable && (
        <Button variant="borderless" size="small" onClick={retry}>
          {t('retry')}
        </Button>
      )}
      <CloseButton tip={label} label={`${label}: ${nameOfSource(source)}`} onClick={onRemove} />
    </li>
  );
}

/** Such a file leaves this machine. */
function UploadHint() {
  // The hint is the button's label as well as its tooltip, so it reaches keyboard and screen
  // reader users too.
  const hint = useTranslation().t('compose_source_row_upload_tooltip');
  return (
    <Tooltip title={hint}>
      <StylelessButton className={styles.hint} aria-label={hint}>
        <UIIcon src={Info} size="small" />
      </StylelessButton>
    </Tooltip>
  );
}

/** Users learn before they ask that there is nothing to read. */
function useReadability(source: ChatSource) {
  // The id is the cache key: rows for the same source share one load, and within a minute a
  // remounted row reuses the result.
  const uuid = getChatSourceUuid(source) ?? '';
  const { data, refetch } = useQuery({
    queryKey: ['source-content', uuid],
    // The id and the source are both passed on, and the key holds just the id, so a change in the
    // source's other fields doesn't load it again.
    queryFn: () => loadSourceContent(uuid, source),
    enabled: foundTypes.has(source.type),
    staleTime: 60_000,
  });
  // Unreadable means that the load finished and returned the state "error". If the promise rejects
  // instead, data stays as it was, undefined on a first load, and no failure is shown. A retry
  // ignores the stale time, and the old result stays on display until the new one arrives.
  return { isUnreadable: data?.state === 'error', retry: () => void refetch() };
}

/** What is only named by its id. */
const foundTypes: ReadonlySet<ChatSource['type']> = new Set([
  'vesk_search_result',
  'tessel_search_result',
  'recommendation',
]);

/** A file on its way. */
export function UploadRow({ upload, onCancel }: { upload: PendingUpload; onCancel: () => void }) {
  const { t } = useTranslation();
  // Progress runs in percent, not as a fraction: 41.6 is written as 42%, while the bar gets the
  // exact value.
  const { file, progress } = upload;
  const status = t('compose_assistant_file_uploading');
  return (
    <li className={styles.row}>
      <span className={styles.icon} data-is-quiet>
        <FileExtensionIcon extension={fileExtension(file.name)} size={24} />
      </span>
      <div className={styles.texts}>
        <div className={styles.title}>{file.name}</div>
        <div className={styles.facts}>
          {status} {formatFileSize(file.size, t)}
        </div>
      </div>
      <span className={listStyles.percent}>{Math.round(progress)}%</span>
      <span className={listStyles.progress}>
        <ProgressBar isStatic value={progress} aria-label={`${status} ${file.name}`} />
      </span>
      <CloseButton tip={t('cancel')} label={`${t('cancel')}: ${file.name}`} onClick={onCancel} />
    </li>
  );
}

/**
 * The tip is the short text on hover. The label is for screen readers and also names the source or
 * file, so that the close buttons of several rows can be told apart.
 */
interface CloseButtonProps {
  tip: ReactNode;
  label: string;
  onClick: () => void;
}

function CloseButton({ tip, label, onClick }: CloseButtonProps) {
  return (
    <Tooltip title={tip}>
      <IconButton variant="borderless" size="small" aria-label={label} onClick={onClick}>
        <UIIcon src={Close} />
      </IconButton>
    </Tooltip>
  );
}
