import { atom, useAtomValue, useSetAtom } from 'jotai';
import { type ComponentType, createElement, type ReactNode, useCallback, useEffect } from 'react';
import { useLocation } from 'react-router';

/** A component that fills the panel alone, or a content that gets a header. */
export type SidePanelRequest<Props extends object> =
  | { component: ComponentType<Props>; props: Props }
  | { title: ReactNode; content: ReactNode; actions?: ReactNode };

interface SidePanelState {
  isActive: boolean;
  title: ReactNode;
  actions: ReactNode;
  content: ReactNode;
  /** The content stands alone, without a header. */
  isContentMode: boolean;
}

const panelAtom = atom<SidePanelState>({
  isActive: false,
  title: '',
  actions: '',
  content: '',
  isContentMode: false,
});

const lastPathAtom = atom('');

/** The panel shows something of the page, so it closes with it. */
const followPathAtom = atom(null, (get, set, path: string) => {
  if (get(lastPathAtom) === path) return;
  set(lastPathAtom, path);
  set(panelAtom, (panel) => (panel.isActive ? { ...panel, isActive: false } : panel));
});

/** The panel at the right edge of the window, in which pages show details. Any page may open it. */
export function useCorvaneSidePanel() {
  const panel = useAtomValue(panelAtom);
  const setPanel = useSetAtom(panelAtom);
  const followPath = useSetAtom(followPathAtom);
  const { pathname } = useLocation();
  useEffect(() => followPath(pathname), [followPath, pathname]);

  const openCorvaneSidePanel = useCallback(
    <Props extends object>(request: SidePanelRequest<Props>) => {
      setPanel(
        'component' in request
          ? {
              isActive: true,
              title: '',
              actions: '',
              content: createElement(request.component, request.props),
              isContentMode: true,
            }
          : { actions: '', ...request, isActive: true, isContentMode: false },
      );
    },
    [setPanel],
  );
  /** The panel's content stays while it slides away. */
  const closeCorvaneSidePanel = useCallback(
    () => setPanel((current) => ({ ...current, isActive: false })),
    [setPanel],
  );
  const setCorvaneSidePanelContent = useCallback(
    (content: ReactNode) => setPanel((current) => ({ ...current, content })),
    [setPanel],
  );
  return {
    corvaneSidePanelActive: panel.isActive,
    corvaneSidePanelContent: panel.content,
    corvaneSidePanelTitle: panel.title,
    corvaneSidePanelActions: panel.actions,
    corvaneSidePanelContentMode: panel.isContentMode,
    openCorvaneSidePanel,
    closeCorvaneSidePanel,
    setCorvaneSidePanelContent,
  };
}
