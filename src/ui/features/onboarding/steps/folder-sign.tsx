/*
 * Draws a folder as two layered shapes that take their colours from the stylesheet; the picture is
 * hidden from screen readers, so the text beside it has to carry the meaning.
 */
import * as styles from './steps.css.ts';

/** A folder; one that isn't searched is pale. */
export function FolderSign({ isOn, size = 32 }: { isOn: boolean; size?: number }) {
  return (
    <svg
      viewBox="0 0 32 32"
      width={size}
      height={size}
      aria-hidden="true"
      className={styles.folder}
      data-is-off={!isOn || undefined}
    >
      <path
        className={styles.folderInside}
        d="M3 9a3 3 0 0 1 3-3h6.500l3 3H26a3 3 0 0 1 3 3v12H3z"
      />
      <rect className={styles.folderOutside} x="3" y="11.500" width="26" height="15" rx="3" />
    </svg>
  );
}
