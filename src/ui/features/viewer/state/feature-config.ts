import type { PreviewType } from './preview-type.ts';
import type { PreviewSizeLimits } from './size-limits.ts';

/** What a host can switch in the viewer. What it leaves out is as in `defaultFeatureConfig`. */
export interface FeatureConfig extends PreviewSizeLimits {
  /** Without them only editors and dialogs, which take the keyboard for themselves, have their keys. */
  keyboard_shortcuts: boolean;
  enable_fullscreen: boolean;
  enable_three_dimensional_previews: boolean;
  /** "V1" shows texts that the cloud has drawn as a page, such as Markdown, as that page. */
  previews_2026_04_06_enable_html_md: string;
  /** The viewer is used with fingers, in the browser of a phone. */
  mobile_web: boolean;
  /** Whether a file that belongs to several leads to the next one. */
  file_flipping: boolean;
  /** Whether documents of the cloud's own show a card, or lead to their page at once. */
  cloud_doc_preview_mode: 'preview' | 'redirect';
  preview_types: Readonly<Partial<Record<PreviewType, PreviewTypeSettings>>>;
  /** Loads the list of a recording's qualities before the player is there. */
  player_preload: boolean;
  use_highest_audio_bitrate: boolean;
  /** "ON" lets people choose the picture that stands for a video. */
  custom_video_thumbnails: string;
  enable_transcript_search_in_seekbar: boolean;
  enable_chapter_summary_in_transcript_pane: boolean;
}

export interface PreviewTypeSettings {
  scaleToFit?: 'width' | 'width_and_height';
  /** In pixels. */
  maxWidth?: number;
  disableHyperlinks?: boolean;
}

const mib = 1024 * 1024;

export const defaultFeatureConfig: FeatureConfig = {
  keyboard_shortcuts: true,
  enable_fullscreen: true,
  enable_three_dimensional_previews: true,
  previews_2026_04_06_enable_html_md: 'V1',
  mobile_web: false,
  file_flipping: true,
  cloud_doc_preview_mode: 'preview',
  preview_types: {},
  player_preload: true,
  use_highest_audio_bitrate: false,
  custom_video_thumbnails: 'ON',
  enable_transcript_search_in_seekbar: true,
  enable_chapter_summary_in_transcript_pane: true,
  text_size_limit: 4 * mib,
  linkfile_size_limit: 64 * 1024,
  excel_size_limit: 40 * mib,
  three_dimensional_size_limit: 100 * mib,
  archive_size_limit: 1024 * mib,
};
