/*
 * Shows the files that were refused or failed, with a reason for each, and asks its owner to
 * dismiss them. The errors belong to the owner: a timer or the button calls `onDismiss`, and the
 * panel goes once `errors` comes back empty. The pointer over the panel holds the timer off.
 * `reasonFor` turns codes into texts, some of which depend on the switches.
 */
import { Fragment, useEffect, useState } from 'react';
import {
  type AttachmentSwitches,
  attachmentLimits,
  type UploadError,
  type UploadErrorCode,
} from '#chat-model/attachment-rules.ts';
import type { Translate } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useAttachmentSwitches } from '../switches.ts';
import * as styles from './file-upload-errors.css.ts';

/** Milliseconds that an error stays unless the user is reading it. */
const shownFor = 5000;

export interface FileUploadErrorsProps {
  errors: readonly UploadError[];
  /**
   * Gets the same objects that came in `errors`, because `dismissErrors` finds them by identity;
   * copies would stay.
   */
  onDismiss: (errors: readonly UploadError[]) => void;
}

/** Files that could not be attached, and why. They go by themselves. */
export function FileUploadErrors({ errors, onDismiss }: FileUploadErrorsProps) {
  const { t } = useTranslation();
  const switches = useAttachmentSwitches();
  const [isRead, setIsRead] = useState(false);
  // A change of the list, of `isRead` or of the callback clears the timer and starts it afresh.
  // When a second error comes 3 seconds after the first, both go together 5 seconds later, so the
  // first is seen for 8. `onDismiss` should keep its identity between renders, or each render puts
  // the end off.
  useEffect(() => {
    // Without its code the uploader won't work until the page is loaded anew.
    const passing = errors.filter(({ error }) => error !== 'chunk_load');
    if (passing.length === 0 || isRead) return;
    const timer = setTimeout(() => onDismiss(passing), shownFor);
    return () => clearTimeout(timer);
  }, [errors, isRead, onDismiss]);

  // Stands below the hooks, which React needs in the same order in each render. It also keeps the
  // empty list from `every`, which would be true for it.
  if (errors.length === 0) return null;
  // Brings equal reasons together, in the order in which each first appears: size, type, size is
  // listed as size, size, type.
  const groups = Map.groupBy(errors, ({ error }) => error);
  const isOnlyCount = errors.every(({ error }) => error === 'count');
  return (
    <div
      role="alert"
      className={styles.panel}
      onPointerEnter={() => setIsRead(true)}
      onPointerLeave={() => setIsRead(false)}
    >
      <span className={styles.sign}>
        <UIIcon src={Warning} size="small" />
      </span>
      <div className={styles.texts}>
        <div className={styles.title}>
          {isOnlyCount
            ? reasonFor('count', switches, t)
            : errors.length === 1
              ? t('compose_assistant_file_uploader_error_title_single')
              : t('compose_assistant_file_uploader_error_title_multiple', { count: errors.length })}
        </div>
        {/* Too many at a time are no fault of any single file. */}
        {!isOnlyCount && (
          <dl className={styles.list}>
            {[...groups.values()].flat().map(({ file, error }) => (
              <Fragment key={`${file.name}/${file.size}/${file.lastModified}`}>
                <dt className={styles.file} title={file.name}>
                  {file.name}
                </dt>
                <dd className={styles.reason}>{reasonFor(error, switches, t)}</dd>
              </Fragment>
            ))}
          </dl>
        )}
      </div>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={t('dismiss')}
        onClick={() => onDismiss(errors)}
      >
        <UIIcon src={Close} size="small" />
      </IconButton>
    </div>
  );
}

/**
 * Codes without a text of their own, such as 'generic', end in the default. The limits come from
 * `attachmentLimits`, so the texts follow when those change.
 */
function reasonFor(code: UploadErrorCode, switches: AttachmentSwitches, t: Translate): string {
  switch (code) {
    case 'count':
      return t('compose_assistant_file_uploader_error_count');
    case 'size':
      return t('compose_assistant_file_uploader_error_size', {
        size_limit_mb: attachmentLimits.bytes / 1_048_576,
      });
    case 'type':
      if (switches.areVideosOn) return t('compose_assistant_file_uploader_error_type_video');
      return t(
        switches.isServerExtractionOn
          ? 'compose_assistant_file_uploader_error_type_expanded'
          : 'compose_assistant_file_uploader_error_type',
      );
    case 'duplicate':
      return t('compose_assistant_file_uploader_error_duplicate');
    case 'image_upload_limit':
      return t('compose_assistant_file_uploader_error_image_upload_limit', {
        limit: attachmentLimits.images,
      });
    case 'too_many_pages':
      return t('compose_assistant_file_uploader_error_too_many_pages', {
        limit: attachmentLimits.pages,
      });
    case 'text_size_limit':
      return t('compose_assistant_file_uploader_error_text_size_limit');
    case 'video_no_content':
      return t('compose_assistant_file_uploader_error_video_no_content');
    case 'chunk_load':
      return t('compose_assistant_file_uploader_error_chunk_load');
    default:
      return t('compose_assistant_file_uploader_error_unexpected');
  }
}
