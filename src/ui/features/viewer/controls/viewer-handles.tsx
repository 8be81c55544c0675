import { createContext, type ReactNode, useContext, useMemo, useState } from 'react';

/** What the preview on screen offers to toolbars and menus that don't know its kind. */
export interface ViewerHandles {
  /** The player of a recording. */
  videoPlayer?: unknown;
  imageElement?: HTMLImageElement | undefined;
  /** Opens the search in a document. The toolbar has a button for it while it's set. */
  onFindInDoc?: (() => void) | undefined;
  onPrint?: (() => void) | undefined;
  /** Told which quality of a video the user picks. */
  onSelectVideoQuality?: ((quality: VideoQuality) => void) | undefined;
  /** The index of the page in which a selected text stands. */
  getPageForSelection?: ((selection: Selection) => number | undefined) | undefined;
}

export interface VideoQuality {
  qualityLabel: string;
  isUserSelected: boolean;
  isLowestAvailable: boolean;
}

/** Each sets one handle; without a value it takes it back. They stay the same. */
export interface ViewerHandleSetters {
  setVideoPlayer: (player?: unknown) => void;
  setImageElement: (element?: HTMLImageElement) => void;
  setFindInDocCallback: (callback?: ViewerHandles['onFindInDoc']) => void;
  setPrintCallback: (callback?: ViewerHandles['onPrint']) => void;
  setSelectVideoQualityCallback: (callback?: ViewerHandles['onSelectVideoQuality']) => void;
  setGetPageForSelection: (callback?: ViewerHandles['getPageForSelection']) => void;
}

const HandlesContext = createContext<ViewerHandles>({});
const SettersContext = createContext<ViewerHandleSetters | undefined>(undefined);

/** Changes with each handle that is set. */
export const useViewerHandles = (): ViewerHandles => useContext(HandlesContext);

export function useSetViewerHandles(): ViewerHandleSetters {
  const setters = useContext(SettersContext);
  if (!setters) throw new Error('useSetViewerHandles must be called within a FileViewerContext');
  return setters;
}

export function ViewerHandlesProvider({ children }: { children: ReactNode }) {
  const [handles, setHandles] = useState<ViewerHandles>({});
  const setters = useMemo<ViewerHandleSetters>(() => {
    const setter =
      <Name extends keyof ViewerHandles>(name: Name) =>
      (value?: ViewerHandles[Name]) =>
        setHandles((current) => ({ ...current, [name]: value }));
    return {
      setVideoPlayer: setter('videoPlayer'),
      setImageElement: setter('imageElement'),
      setFindInDocCallback: setter('onFindInDoc'),
      setPrintCallback: setter('onPrint'),
      setSelectVideoQualityCallback: setter('onSelectVideoQuality'),
      setGetPageForSelection: setter('getPageForSelection'),
    };
  }, []);
  return (
    <SettersContext value={setters}>
      <HandlesContext value={handles}>{children}</HandlesContext>
    </SettersContext>
  );
}
