/*
 * Takes the user to the archive entry that the host's address names, once the contents have
 * loaded. A flag per preview lets the first address count once, while later changes of the
 * parameter are followed through the subscription.
 */
import { useEffect } from 'react';
import type { ArchiveContents } from '../queries/archive-contents-query.ts';
import { useArchiveNavigate } from '../state/archive-entry.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import { perPreview, useViewerStore } from '../state/viewer-store.ts';

/** In the address of the host's page. */
const parameter = 'archive_path';

/** An address may lead into an archive. Once: afterwards the user goes where they like. */
const isOpenedFromUrl = perPreview(false);

export function useArchivePathFromUrl(previewKey: PreviewKey, contents?: ArchiveContents): void {
  const { urlClient } = useFileViewerContext().optionalIOClients;
  const navigate = useArchiveNavigate();
  const store = useViewerStore();
  useEffect(() => {
    if (!urlClient || !contents) return;
    const open = (path?: string) => {
      // A path that isn't among the entries is ignored. For "a/docs/x.txt" the first part is
      // dropped and navigate gets ["docs", "x.txt"].
      const entry = path === undefined ? undefined : contents.entries.get(path);
      if (path !== undefined && entry) navigate(path.split('/').slice(1), entry.isDir);
    };
    if (!store.get(isOpenedFromUrl(previewKey))) {
      // Set before opening, so that a new run of the effect doesn't pull the user back.
      store.set(isOpenedFromUrl(previewKey), true);
      open(urlClient.getQueryStringParameter(parameter));
    }
    return urlClient.onQueryStringParameterChange(parameter, open);
  }, [urlClient, contents, navigate, store, previewKey]);
}
