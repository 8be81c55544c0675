import { useEffect, useEffectEvent } from 'react';
import { useFileViewerContext } from '../state/file-viewer-context.ts';

/** In the address of the host's page. */
export const editParameter = 'edit';

interface Navigation {
  /** Takes back what the user has done with the browser's "Back". */
  forward: () => void;
}

/** While an editor is open, the address of the host's page says so. The browser's "Back" is then for the editor. */
export function useEditModeUrlParam(onNavigate: (navigation: Navigation) => void): void {
  const { urlClient } = useFileViewerContext().optionalIOClients;
  const navigate = useEffectEvent(() => onNavigate({ forward: () => history.forward() }));
  useEffect(() => {
    if (!urlClient) return;
    urlClient.setQueryStringParameter(editParameter, '1');
    const follow = () => navigate();
    window.addEventListener('popstate', follow);
    return () => {
      window.removeEventListener('popstate', follow);
      const { [editParameter]: _, ...others } = urlClient.getAllQueryStringParameters();
      urlClient.replaceState(others);
    };
  }, [urlClient]);
}
