import type { ReactNode } from 'react';
import type { PreviewPanelProps } from '#ui/design/preview-panel/preview-panel.tsx';
import * as styles from '../list/side-preview.css.ts';

/** For what is known by its picture or its number. */
export function centeredPreview(content: ReactNode, previewSubtitle: string): PreviewPanelProps {
  return {
    align: 'center',
    contentPreview: <span className={styles.large}>{content}</span>,
    previewSubtitle,
  };
}
