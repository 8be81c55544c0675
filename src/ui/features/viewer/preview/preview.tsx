/*
 * Measures the room and hands its size to PreviewWithSize, with the path inside an archive above
 * it when there is one. It also opens the logging session of the preview.
 */
import { useLayoutEffect } from 'react';
import { latePart } from '#ui/page/late-part.tsx';
import { useBackInArchive } from '../archive/use-back-in-archive.ts';
import { PreviewPerfMark, previewPerfSession } from '../logging/preview-perf-session.ts';
import { useCurrentFile } from '../state/current-file.ts';
import { PreviewContentRectSizer } from './preview-content-rect-sizer.tsx';
import { PreviewWithSize, type PreviewWithSizeProps } from './preview-with-size.tsx';

/**
 * Its module is loaded apart, so files outside archives can do without it.
 */
const ArchivePath = latePart(async () => (await import('../archive/archive-path.tsx')).ArchivePath);

export type PreviewProps = Omit<PreviewWithSizeProps, 'width' | 'height'>;

/** The file on screen, in all the room that there is. Stands in a `FileViewerRoot`. */
export function Preview(props: PreviewProps) {
  // The session starts first, so that the mark falls into it. With no dependencies, a change of
  // props doesn't start another.
  useLayoutEffect(() => {
    previewPerfSession.startLoggingSession();
    previewPerfSession.mark(PreviewPerfMark.PREVIEW_COMPONENT_MOUNT);
  }, []);
  useBackInArchive();
  return (
    <>
      {useCurrentFile().archivePlace.path && <ArchivePath />}
      <PreviewContentRectSizer>
        {(size) => <PreviewWithSize {...props} {...size} />}
      </PreviewContentRectSizer>
    </>
  );
}
