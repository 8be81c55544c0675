/** Files of this machine that the assistant is to read. */

// Reading files

export {
  type AttachmentOutcome,
  processAttachmentFile,
  type ReadingOptions,
} from './reading/process-attachment-file.ts';
export { getAttachmentSwitches, useAttachmentSwitches } from './switches.ts';

// Files on their way

export {
  type AttachmentUploads,
  type AttachmentUploadsOptions,
  createAttachmentUploads,
} from './uploads/attachment-uploads.ts';
export { useAttachmentUploads } from './uploads/use-attachment-uploads.ts';

// What users see of it

export { ComposeFileDropOverlay } from './uploads/compose-file-drop-overlay.tsx';
export { FileSheets } from './uploads/file-sheets.tsx';
export { FileUploadErrors, type FileUploadErrorsProps } from './uploads/file-upload-errors.tsx';
export { UploadFileButton } from './uploads/upload-file-button.tsx';
export { useFileChooser } from './uploads/use-file-chooser.tsx';
