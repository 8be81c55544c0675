/*
 * Asks for a locked document's password, tries it and opens the document. The dialog hands the
 * password to submit, which calls unlock: true means that the unlocked preview and its first pages
 * have been stored, false that the password was wrong, and other failures are thrown. Wrong tries
 * are counted in the viewer store under the preview's key, outside this component's own state. Too
 * many of them, a dismissal or an unsuitable file type end in an error for the parent.
 */
import { useEffect, useState } from 'react';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../../errors/file-preview-error.ts';
import type { RendererProps } from '../../preview/renderer-props.ts';
import { changeToUnlocked } from '../../queries/cached-preview.ts';
import { documentContentOf } from '../../queries/document-data.ts';
import {
  docPageChunkRange,
  documentPagesQuery,
  fetchDocumentPages,
} from '../../queries/document-pages-query.ts';
import { PreviewFetchStatus } from '../../queries/fetch-outcome.ts';
import { refreshDocWithPassword } from '../../queries/refresh-doc-with-password.ts';
import {
  getDottedExtension,
  presentationExtensions,
  spreadsheetExtensions,
  wordExtensions,
} from '../../state/file-extensions.ts';
import { perPreview, useViewerStore, useViewerValue } from '../../state/viewer-store.ts';
import { DocPasswordModal } from './doc-password-modal.tsx';

/** Passwords that were wrong. */
const wrongPasswordsOf = perPreview(0);
/**
 * With 0, 1 or 2 wrong passwords the dialog is shown; the third ends in the error.
 */
const mostTries = 3;

/** In the place of a locked document's pages. Only PDF files are opened by their password here. */
export function PasswordGate(props: RendererProps) {
  const { previewKey, previewMetadata, setLocalError, fileMetadata } = props;
  const store = useViewerStore();
  const wrongPasswords = useViewerValue(wrongPasswordsOf(previewKey));
  const [isTrying, setIsTrying] = useState(false);
  const name = fileMetadata.file_name;
  const extension = getDottedExtension(name).toLowerCase();
  // A file without a name is given the chance as well, since nothing tells its type.
  const canAsk = !name || extension === '.pdf';
  const hasFailed = !canAsk || wrongPasswords >= mostTries;
  // Dismissing the dialog leads to the same error as running out of tries.
  const fail = () => setLocalError(lockedError(extension));
  // The error is reported from an effect, because a component must not change its parent's state
  // while it renders. Until the parent reacts, nothing is drawn here.
  useEffect(() => {
    if (hasFailed) setLocalError(lockedError(extension));
  }, [hasFailed, extension, setLocalError]);
  if (hasFailed) return null;

  const submit = async (password: string) => {
    // Else a second press of Enter would use up another try.
    if (isTrying || !password) return;
    setIsTrying(true);
    try {
      const isOpen = await unlock(password, previewKey, previewMetadata);
      if (!isOpen) store.set(wrongPasswordsOf(previewKey), wrongPasswords + 1);
    } catch (error) {
      const { CalveroDataFetchFailure: type } = PreviewErrorType;
      // An error that already has a preview type goes on unchanged; anything else is wrapped as a
      // failed download and keeps its message if it has one.
      const isKnown = error instanceof FilePreviewError;
      const message = error instanceof Error ? error.message : undefined;
      setLocalError(
        isKnown ? error : new FilePreviewError(type, PreviewErrorCategory.Download, message),
      );
    } finally {
      // Runs after a wrong password and after an error too, or the dialog would stay disabled.
      setIsTrying(false);
    }
  };
  return (
    <DocPasswordModal
      fileName={name}
      wrongPasswords={wrongPasswords}
      isTrying={isTrying}
      onSubmit={submit}
      onDismiss={fail}
    />
  );
}

/** Answers whether the document is open now: its pages are then what the viewer finds in its cache. */
async function unlock(
  password: string,
  previewKey: RendererProps['previewKey'],
  previewMetadata: RendererProps['previewMetadata'],
): Promise<boolean> {
  // Checked before anything is sent, and thrown rather than answered with false, so that it does
  // not count as a wrong password.
  if (!documentContentOf(previewMetadata)?.refresh_url) {
    throw new FilePreviewError(
      PreviewErrorType.MalformedCalveroData,
      PreviewErrorCategory.Render,
      'Cannot send password! Missing refresh_url from preview metadata',
    );
  }
  const { data: preview, error } = await refreshDocWithPassword(previewMetadata, password);
  // Just this status means a wrong password and costs a try. Other errors are thrown and leave the
  // count as it is.
  if (error?.statusCode === PreviewFetchStatus.PasswordProtected) return false;
  if (error) throw error;
  const pageRange = docPageChunkRange(0);
  const pages = await fetchDocumentPages({ previewMetadata: preview, pageRange });
  // The pages can still report a lock although the refresh succeeded. Nothing has been stored at
  // this point, so the preview stays as it was for the next try.
  if (pages.metadata?.needsPassword) return false;
  changeToUnlocked(previewKey, { preview, password });
  // The pages just fetched are stored under the unlocked metadata, with the size carried over from
  // the old metadata, as both are part of what the entry is filed under.
  const unlocked = { ...preview, size: previewMetadata.size };
  documentPagesQuery.setQueryData({ previewKey, previewMetadata: unlocked, pageRange }, pages);
  return true;
}

/**
 * Spreadsheets, presentations and Word files get an error type of their own; the rest, ".pdf"
 * among them, get the general one.
 */
function lockedError(extension: string): FilePreviewError {
  const isOffice = [spreadsheetExtensions, presentationExtensions, wordExtensions].some((list) =>
    list.has(extension),
  );
  const { OfficeFilePasswordProtected, PasswordProtected } = PreviewErrorType;
  const type = isOffice ? OfficeFilePasswordProtected : PasswordProtected;
  return new FilePreviewError(type, PreviewErrorCategory.Download);
}
