import { useEffect } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useLauncherLife } from './use-launcher-life.ts';

/** Leads from the other pages of the launcher back to its first one. */
export function LauncherWayBack() {
  const { pathname } = useLocation();
  return pathname === '/' ? null : <WayBack />;
}

function WayBack() {
  const navigate = useNavigate();
  useLauncherLife({
    onShow: () => {},
    onForget: () => void navigate('/?resetTypeahead=true', { state: { doNotIntercept: true } }),
  });
  useEffect(() => {
    // Before the window takes the key and goes away.
    const goBack = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
      event.preventDefault();
      void navigate('/', { state: { doNotIntercept: true } });
    };
    document.body.addEventListener('keydown', goBack);
    return () => document.body.removeEventListener('keydown', goBack);
  }, [navigate]);
  return null;
}
