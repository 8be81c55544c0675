/*
 * Draws the hint over a drop target: a pile of files, two fixed lines, and a line about what can
 * be dropped. The switches choose that last line from three texts. Videos are asked about first
 * because they imply extraction, so the other order would hide the video text.
 */
import { attachmentLimits } from '#chat-model/attachment-rules.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useAttachmentSwitches } from '../switches.ts';
import * as styles from './compose-file-drop-overlay.css.ts';
import { FileSheets } from './file-sheets.tsx';

/** Says what will happen to the files that are dragged over the element around it. */
export function ComposeFileDropOverlay() {
  const { t } = useTranslation();
  const { isServerExtractionOn, areVideosOn } = useAttachmentSwitches();
  // A limit of 10,485,760 bytes would be shown as 10.
  const limits = { size_limit_mb: attachmentLimits.bytes / 1_048_576 };
  return (
    <div role="status" aria-live="polite" className={styles.overlay}>
      <FileSheets />
      <span className={styles.title}>{t('compose_assistant_file_uploader_dnd_title')}</span>
      <span>{t('compose_assistant_file_uploader_dnd_subtitle')}</span>
      <span className={styles.limits}>
        {areVideosOn
          ? t('compose_assistant_file_uploader_dnd_text_video', limits)
          : t(
              isServerExtractionOn
                ? 'compose_assistant_file_uploader_dnd_text_expanded'
                : 'compose_assistant_file_uploader_dnd_text',
              limits,
            )}
      </span>
    </div>
  );
}
