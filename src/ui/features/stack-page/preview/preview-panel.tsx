/*
 * Shows a file in the viewer and announces its name. Escape and the viewer's own closing control
 * both call `close`, which also puts the keyboard back on the item.
 */
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { closeSidebar } from '#runtime/service-clients/kqz-bridge.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { tellHost, useStackRoutes } from '#ui/features/stacks/entry.ts';
import { AsyncFileViewer } from '#ui/features/viewer/entry.ts';
import { useEndOnEscape } from '#ui/shell/state/use-end-on-escape.ts';
import * as styles from './preview-panel.css.ts';
import type { PreviewedItem } from './previewed-item.ts';

/** A file of the stack beside its items. */
export function PreviewPanel({ url, fileName, close }: PreviewedItem) {
  const { t } = useTranslation();
  useEndOnEscape(close);
  // The keyboard stays with the items.
  useAnnounced(t('content_preview_alt_text', { title: fileName }));
  const { isKqzEmbed } = useStackRoutes();
  // Runs when the panel appears, and not again when only the file changes.
  useEffect(() => {
    // A partner's page has its own panel there.
    if (isKqzEmbed) void tellHost(closeSidebar, 'Failed to close the sidebar beside a file');
  }, [isKqzEmbed]);
  // The panel's style hides the siblings after it, so the place of this element in the layout
  // decides what waits behind it.
  return (
    <aside className={styles.panel} aria-label={fileName} data-file-preview>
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
