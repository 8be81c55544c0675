import { useCallback } from 'react';
import { useFileViewerContext } from '../state/file-viewer-context.ts';

/** Gives what opens a link of a file outside of the viewer. Files can't open anything but web pages, mail and calls. */
export function useOpenLink(): (address: string) => void {
  const { urlClient, navigationClient } = useFileViewerContext().optionalIOClients;
  return useCallback(
    (address) => {
      if (!/^(?:https?|mailto|tel):$/.test(URL.parse(address)?.protocol ?? '')) return;
      if (urlClient) urlClient.redirect(address, true);
      else navigationClient?.openUrl?.(address);
    },
    [urlClient, navigationClient],
  );
}
