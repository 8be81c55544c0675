import { type ComponentType, createContext, type ReactNode, useContext } from 'react';
import { PreviewContent } from '../controls/preview-content.tsx';

/** What a host puts in the place of parts of the viewer. The application fills none. */
export interface FileViewerLayoutSlots {
  titleBarPassUi?: ReactNode;
  /** The frame around every preview. */
  previewContent?: ComponentType<{ children: ReactNode }>;
  titlebarDropdowns?: ReactNode;
  googleOneTap?: ReactNode;
  toolbar?: ReactNode;
  sidebarContent?: ReactNode;
  mobileHeader?: ReactNode;
  mobileActionBar?: ReactNode;
  signUpBanner?: ReactNode;
  titleBarRightSection?: ReactNode;
  previewTour?: ReactNode;
}

export const FileViewerLayoutSlotsContext = createContext<FileViewerLayoutSlots>({});

export function usePreviewContentFrame(): ComponentType<{ children: ReactNode }> {
  return useContext(FileViewerLayoutSlotsContext).previewContent ?? PreviewContent;
}
