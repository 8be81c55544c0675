/** A look at shared files. Only this much of the viewer is loaded before the first one. */

export {
  AsyncFileViewer,
  type AsyncFileViewerProps,
  isPreviewableLink,
  type ToolbarProps,
} from './host/async-file-viewer.tsx';
