/*
 * Draws a decorative pile of file icons; the styles place each by its position, so the last
 * extension, pdf, lies in front.
 */
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import * as styles from './compose-file-drop-overlay.css.ts';

/** Three files that lie over each other. */
export function FileSheets() {
  return (
    <span className={styles.sheets} aria-hidden="true">
      {['txt', 'pptx', 'pdf'].map((extension) => (
        <span key={extension} className={styles.sheet}>
          <FileExtensionIcon extension={extension} size={26} />
        </span>
      ))}
    </span>
  );
}
