/*
 * Keeps one set of uploads while the component is mounted. The set is made once, so its callbacks
 * go through a ref that is renewed after each render: an upload that ends late still reaches the
 * present callbacks.
 */
import { useEffect, useRef, useState } from 'react';
import {
  type AttachmentUploads,
  type AttachmentUploadsOptions,
  createAttachmentUploads,
} from './attachment-uploads.ts';

/** Files that belong to what is on the screen: they are given up when it goes away. */
export function useAttachmentUploads(options: AttachmentUploadsOptions): AttachmentUploads {
  const latest = useRef(options);
  useEffect(() => {
    latest.current = options;
  });
  const [uploads] = useState(() =>
    createAttachmentUploads({
      addSource: (source) => latest.current.addSource(source),
      getSources: () => latest.current.getSources(),
      getImageCount: () => latest.current.getImageCount?.() ?? 0,
      onSettled: (file, error) => latest.current.onSettled?.(file, error),
      ...(options.readFile && {
        // Whether files are read in a special way is settled by the first render.
        readFile: (file, reading) => {
          const { readFile } = latest.current;
          return readFile ? readFile(file, reading) : Promise.resolve({ error: 'generic' });
        },
      }),
    }),
  );
  useEffect(() => () => uploads.cancelAll(), [uploads]);
  return uploads;
}
