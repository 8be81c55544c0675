/*
 * Opens one of the host's editors by writing its name and parameters to editPluginAtom, and logs
 * that. Two ways lead to the same open function: a change of the page's hash, and a shared link
 * whose hash asks for editing once the preview type is known.
 */
import { useEffect, useEffectEvent } from 'react';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { sharedLinkInfoAtom, useCurrentFile } from '../state/current-file.ts';
import { editPluginAtom } from '../state/edit-plugin.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { PreviewType } from '../state/preview-type.ts';
import { useViewerStore, useViewerValue } from '../state/viewer-store.ts';
import type { OverlayEditor } from './renderer-props.ts';

const editAddress = '#edit';

/**
 * Opens the host's editor when the page's address becomes "#edit", and for a shared link that ends like this.
 * Recordings have an editor of the viewer's own, which follows links by itself.
 */
export function useEditAddress(editors: Readonly<Record<string, OverlayEditor>> = {}): void {
  const store = useViewerStore();
  const { logUserAction } = useFileViewerContext();
  const { previewType } = useCurrentFile().preview;
  const link = useViewerValue(sharedLinkInfoAtom)?.url;
  // An effect event sees the editors and type of the latest render, so the listener below is added
  // once and still acts on the current file.
  const open = useEffectEvent(() => {
    const isImage = previewType === PreviewType.Image;
    // Whatever isn't an image asks for the PDF editor. If the host has none by that name, nothing
    // is opened or logged.
    const name = isImage ? 'photo_edit_plugin' : 'pdf_edit_plugin';
    if (!editors[name] || withoutEditor.has(previewType)) return;
    store.set(editPluginAtom, {
      name,
      ...(isImage && { activationParams: { initialAction: 'adjust' } }),
    });
    const { EditImageAttempt, EditPdf } = ViewerUserAction;
    logUserAction(
      isImage ? EditImageAttempt : EditPdf,
      PreviewActionContext.PostDownloadEditModal,
      isImage ? { entryAction: 'adjust' } : undefined,
    );
  });
  useEffect(() => {
    const follow = () => {
      if (location.hash === editAddress) open();
    };
    window.addEventListener('hashchange', follow);
    return () => window.removeEventListener('hashchange', follow);
  }, []);
  // While the type is Loading, open would refuse. So isAsked turns true with the first known type:
  // Loading, then Image, opens the photo editor at that moment.
  const isKnown = previewType !== PreviewType.Loading;
  const isAsked = isKnown && URL.parse(link ?? '')?.hash === editAddress;
  // Runs when isAsked changes and not on each render, so an editor that the user closes isn't
  // opened again at once.
  useEffect(() => {
    if (isAsked) open();
  }, [isAsked]);
}

const withoutEditor: ReadonlySet<PreviewType> = new Set([
  PreviewType.Audio,
  PreviewType.Error,
  PreviewType.Loading,
  PreviewType.Video,
]);
