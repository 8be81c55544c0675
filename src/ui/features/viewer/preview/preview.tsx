import { useLayoutEffect } from 'react';
import { PreviewPerfMark, previewPerfSession } from '../logging/preview-perf-session.ts';
import { PreviewContentRectSizer } from './preview-content-rect-sizer.tsx';
import { PreviewWithSize, type PreviewWithSizeProps } from './preview-with-size.tsx';

export type PreviewProps = Omit<PreviewWithSizeProps, 'width' | 'height'>;

/** The file on screen, in all the room that there is. Stands in a `FileViewerRoot`. */
export function Preview(props: PreviewProps) {
  useLayoutEffect(() => {
    previewPerfSession.startLoggingSession();
    previewPerfSession.mark(PreviewPerfMark.PREVIEW_COMPONENT_MOUNT);
  }, []);
  return (
    <PreviewContentRectSizer>
      {(size) => <PreviewWithSize {...props} {...size} />}
    </PreviewContentRectSizer>
  );
}
