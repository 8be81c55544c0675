import type { Tagged } from './tagged.ts';

/** Names a file to the preview routes: by id, or by a shared link. */
export type PreviewFileReference = { file_id: string } | { url: string };

/** A file as the preview routes tell of it. Only what has one can be shown. */
export interface PreviewedFile {
  file_id?: string;
  name?: string;
  /** The space in which the file is stored. Its path there follows. */
  ns_id?: string;
  fq_path?: string;
  sj_id?: string;
  url?: string;
}

/** What the cloud answers about one file. */
export interface PreviewData {
  file?: PreviewedFile;
  /** Bytes. */
  file_size?: number;
  preview?: PreviewRecord;
  err?: Tagged;
}

/** All addresses in it end after an hour. */
export interface PreviewRecord {
  /** Address of the whole content, for the kinds that are read at once. */
  preview_url?: string;
  /** Ending of the file's name, with its dot. */
  file_type_extension?: string;
  /** Pixels, of pictures. */
  dimensions?: { width?: number; height?: number };
  content?: PreviewContent;
}

/** The tag tells the kind of preview; the addresses of its parts stand beside it. */
export type PreviewContent =
  | DocumentContent
  | ImageContent
  | VideoContent
  | AudioContent
  | (Tagged<'text'> & { extracted_text?: string })
  | (Tagged<'linkfile'> & { url?: string })
  | (Tagged<'three_dimensional'> & { model_url?: string })
  | (Tagged<'excel'> & {
      workbook_data_url_tmpl?: string;
      sheet_data_url_tmpl?: string;
      tile_url_tmpl?: string;
    })
  | Tagged<'archive' | 'raw_html' | 'restricted' | 'other'>;

export interface DocumentContent extends Tagged<'ssr_doc' | 'cloud_doc'> {
  /** With "{start}", "{end}" and "{metadata}" in it. */
  text_url_tmpl?: string;
  /** With "{page}", "{scale}" and "{width}" in it. */
  image_url_tmpl?: string;
  /** Takes the password of a locked document. */
  refresh_url?: string;
  placeholder_image_url?: string;
  autoprint_url?: string;
  /** Where a document of the cloud's own is edited. */
  exit_url?: string;
  /** Pixels. */
  supported_widths?: number[];
}

export interface ImageContent extends Tagged<'image'> {
  default_src?: string;
  full_size_src?: string;
  /** Pictures of several sizes, as the attribute of an image has them. */
  src_set?: string;
  thumbnail_url_tmpl?: string;
  /** The film of a motion photo. */
  motion_photo_video_src?: string;
}

interface Recording {
  /** The list of the qualities in which it can be played. */
  transcode_url?: string;
  transcript_url?: string;
  transcript_permission?: Tagged;
  generated_captions_url?: string;
  transcript_urls_by_lang?: Record<string, string>;
  caption_urls_by_lang?: Record<string, string>;
}

export interface VideoContent extends Tagged<'video'>, Recording {
  metadata_url?: string;
  thumb_scrubber_vtt_url?: string;
  /** Addresses by the names of the qualities. Only films with several have them. */
  transcode_urls_separate_resolutions?: Record<string, string>;
  poster_url_tmpl?: string;
}

export interface AudioContent extends Tagged<'audio'>, Recording {
  waveform_url?: string;
}

/** A file in an archive. */
export interface ArchiveFile {
  /** The file's path in the archive, with a slash before each name. */
  subpath?: string;
  filename?: string;
  preview?: PreviewRecord;
}
