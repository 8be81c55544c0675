import type { ComponentType, ReactNode } from 'react';
import type { PreviewedFile } from '#api/records/preview.ts';
import type { TextHighlighter } from '../document/selection/text-highlighter.ts';
import type { FilePreviewError } from '../errors/file-preview-error.ts';
import type { Player } from '../media/player/player.ts';
import type { FileMetadata } from '../state/current-file.ts';
import type { FeatureConfig } from '../state/feature-config.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import type { PreviewState } from '../state/preview-state.ts';
import type { PreviewHeader } from './content-frame.tsx';
import type { OverlayLayerUI } from './overlay-layers.ts';

/** What every kind of preview gets. Another file is another instance. */
export interface RendererProps {
  previewKey: PreviewKey;
  /** What the cloud says of the file. Its addresses are renewed while it's shown. */
  previewMetadata: PreviewState;
  /** Names this look at the file in the logs. */
  previewSessionId: string;
  fileInfo: PreviewedFile | undefined;
  fileMetadata: FileMetadata;
  fileConfig: FileConfig;
  featureConfig: FeatureConfig;
  /** Pixels of the room that the preview has. */
  width: number;
  height: number;
  /** Call it once what the user came for is on screen. */
  onRenderSucceeded: () => void;
  /** Gives up: the error page takes the preview's place. Undefined tries again. */
  setLocalError: (error: FilePreviewError | undefined) => void;
  activeOverlayEditor: OverlayEditor | undefined;
  /** Lies over pages and pictures when no editor does. Undefined while comments are hidden. */
  commentPlugin: OverlayEditor | undefined;
  /** What a host draws over pictures, such as marks. Clicks go through it. */
  renderOverlay: (() => ReactNode) | undefined;
  onPageImageError: PreviewCallbacks['onPageImageError'];
  /** What the host offers to do with a selected text of a document. */
  textHighlighters: readonly TextHighlighter[];
  /** The one whose layer lies over the pages. */
  activeTextHighlighter: TextHighlighter | undefined;
  /** A document opens on this page. */
  ssrDocJumpToPageIndex: number | undefined;
  /** What the host draws around previews. */
  branding: HostBranding;
  playerControls: PlayerControls | undefined;
}

/** What a host changes in the controls of recordings. */
export interface PlayerControls {
  /** They leave the picture alone while it plays, as they do on the whole screen. */
  autohideControls?: boolean;
  /** Stands over the seek bar. A function can let that look as if the pointer were on it. */
  aboveSeekBarContent?:
    | ReactNode
    | ((
        duration: number | undefined,
        onSeekBarHoverChange: (isHovered: boolean) => void,
      ) => ReactNode);
  /** Takes the place of the time. The duration is in seconds. */
  customTimeDisplay?: ComponentType<{ player: Player; duration: number | undefined }>;
}

export interface HostBranding {
  header?: PreviewHeader | undefined;
  brandingBackground?: ComponentType<{ children: ReactNode }> | undefined;
  brandingLogoAndSocials?: ComponentType | undefined;
}

/** What a host allows with one file. */
export interface FileConfig {
  download_button?: {
    enable_download_button?: boolean;
    can_download?: boolean;
    copy_targets?: readonly { text: string; isDisabled?: boolean; role?: string }[];
  };
  enable_view_on_havlund_button?: boolean;
}

/** An editor that a host lays over previews. */
export interface OverlayEditor {
  editUI?: unknown;
  layerUI?: OverlayLayerUI;
}

export interface PreviewCallbacks {
  onPreviewSessionInitialized?: (previewSessionId: string) => void;
  onRenderSucceeded?: () => void;
  onRenderFailed?: (error: FilePreviewError) => void;
  /** The picture of a page didn't load. The document stays; presentations end in the error page. */
  onPageImageError?: (pageIndex: number, kind: string) => void;
}
