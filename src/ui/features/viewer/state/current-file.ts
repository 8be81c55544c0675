import { atom } from 'jotai';
import { createContext, useContext } from 'react';
import type { PreviewedFile, PreviewFileReference } from '#api/records/preview.ts';
import type { FilePreviewError } from '../errors/file-preview-error.ts';
import type { PreviewKey } from './preview-key.ts';
import type { PreviewState } from './preview-state.ts';
import { perPreview } from './viewer-store.ts';

/** The part of a recording that a file is about, in seconds. An end of 0 is that of the recording. */
export interface TimeRange {
  start: number;
  end: number;
}

/** What a file is called, and how it may be used. */
export interface FileMetadata {
  file_id?: string | undefined;
  file_name: string;
  /** Bytes. 0 is a size. */
  size?: number | undefined;
  readOnly?: boolean | undefined;
  timeRange?: TimeRange | undefined;
  /** The file's place among the files that it was opened with. */
  file_collection_context?: { file_index?: number; parent_files_count?: number } | undefined;
}

/** The link through which a file is seen. */
export interface SharedLinkInfo {
  url: string;
  displayName?: string | undefined;
  isSameTeam?: boolean;
}

/** What the host has handed to `Preview`. */
export const givenFileAtom = atom<PreviewedFile | undefined>(undefined);
export const givenMetadataAtom = atom<FileMetadata | undefined>(undefined);
export const sharedLinkInfoAtom = atom<SharedLinkInfo | undefined>(undefined);

/** Where the user is in an archive. */
export interface ArchivePlace {
  /** With a slash before each name; "" for the archive itself. */
  path: string;
  /** Folders show what is in them, files their own preview. */
  isDir: boolean;
  /** The path at which the user was before. */
  from?: string;
}

export const archivePlaceOf = perPreview<ArchivePlace>({ path: '', isDir: true });

/** What showing a file has run into. A set one turns the preview into its error page. */
export const localErrorOf = perPreview<FilePreviewError | undefined>(undefined);

export interface CurrentFile {
  /** What is on screen: the file, or one in it if it is an archive. */
  previewKey: PreviewKey | undefined;
  metadata: FileMetadata | undefined;
  /** "loading" until the cloud has answered. */
  preview: PreviewState;
  /** The file that the viewer was opened with. */
  root: {
    previewKey: PreviewKey | undefined;
    file: PreviewedFile | undefined;
    metadata: FileMetadata | undefined;
    preview: PreviewState;
  };
  /** Where the user is in an archive. */
  archivePlace: ArchivePlace;
}

export const CurrentFileContext = createContext<CurrentFile | undefined>(undefined);

export function useCurrentFile(): CurrentFile {
  const file = useContext(CurrentFileContext);
  if (!file) throw new Error('useCurrentFile must be called within a FileViewerContext');
  return file;
}

/** The name and size of the current file. */
export const useCurrentFileInfo = (): FileMetadata | undefined => useCurrentFile().metadata;

/**
 * How the cloud is asked about a file. Who has only the link may not ask by id.
 */
export function previewFileInfoArg(
  file: PreviewedFile | undefined,
  link: SharedLinkInfo | undefined,
): PreviewFileReference | undefined {
  if (link) return { url: link.url };
  if (file?.file_id) return { file_id: file.file_id };
  return file?.url ? { url: file.url } : undefined;
}
