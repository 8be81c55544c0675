import { useCallback, useEffect, useRef } from 'react';
import { prefetchArchiveFiles } from '../queries/archive-files-query.ts';
import { useCurrentFile } from '../state/current-file.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';

/** Milliseconds without new rows: who only scrolls past them opens none. */
const restAfter = 150;

/** Gives what is called with each row that is drawn: files in view are there at once when they are opened. */
export function usePrefetchInView(
  isPasswordProtected: boolean,
): (row: HTMLElement | null, subpath: string) => void {
  const { apiV2ClientShim: api, isLoggedIn } = useFileViewerContext();
  const { previewKey } = useCurrentFile().root;
  const drawn = useRef(new Set<string>());
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return useCallback(
    (row, subpath) => {
      if (isPasswordProtected || !previewKey) return;
      if (row) drawn.current.add(subpath);
      else drawn.current.delete(subpath);
      clearTimeout(timer.current);
      timer.current = setTimeout(() => {
        void prefetchArchiveFiles({ file: previewKey.file, api, isLoggedIn }, [...drawn.current]);
      }, restAfter);
    },
    [api, isLoggedIn, previewKey, isPasswordProtected],
  );
}
