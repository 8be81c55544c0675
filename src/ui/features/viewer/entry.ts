/** A look at shared files. Only this much of the viewer is loaded before the first one. */
import { latePart } from '#ui/page/late-part.tsx';
import type { FilmWithControlsProps } from './media/film-with-controls.tsx';

export { tryPreviewAgain } from './host/another-try.ts';
export {
  AsyncFileViewer,
  type AsyncFileViewerProps,
  isPreviewableLink,
  prepareFileViewer,
  type ToolbarProps,
} from './host/async-file-viewer.tsx';

export const FilmWithControls = latePart<FilmWithControlsProps>(
  async () => (await import('./media/film-with-controls.tsx')).FilmWithControls,
);
