import { useCallback, useReducer, useRef } from 'react';
import type { CloseSubmenu } from './menu-context.ts';

type SubmenuAction = { type: 'REGISTER'; close: CloseSubmenu } | { type: 'CLOSE' };

/** The one submenu that is open in a menu, by the way to close it. */
export function useActiveSubmenu() {
  const [activeSubmenu, dispatch] = useReducer(
    (_: CloseSubmenu | null, action: SubmenuAction) =>
      action.type === 'REGISTER' ? action.close : null,
    null,
  );
  // Two steps of one event must not close it twice.
  const latest = useRef<CloseSubmenu | null>(null);

  const register = useCallback((close: CloseSubmenu) => {
    latest.current = close;
    dispatch({ type: 'REGISTER', close });
  }, []);

  const close = useCallback<CloseSubmenu>((options) => {
    const closeSubmenu = latest.current;
    if (!closeSubmenu) return;
    latest.current = null;
    closeSubmenu(options);
    dispatch({ type: 'CLOSE' });
  }, []);

  return { hasActiveSubmenu: activeSubmenu !== null, register, close };
}
