import type { KeyboardEvent } from 'react';
import { AsyncFileViewer } from '#ui/features/viewer/entry.ts';
import * as styles from './preview-panel.css.ts';
import type { PreviewedItem } from './previewed-item.ts';

/** A file of the stack beside its items. */
export function PreviewPanel({ url, fileName, close }: PreviewedItem) {
  const closeByKey = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented) return;
    event.preventDefault();
    close();
  };
  return (
    <aside className={styles.panel} aria-label={fileName} onKeyDown={closeByKey}>
      <AsyncFileViewer
        url={url}
        fileName={fileName}
        onClose={close}
        sourceContext="vesk_stack_details"
        toolbarPlacement="top"
      />
    </aside>
  );
}
