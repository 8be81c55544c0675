/*
 * Turns untyped answers about file previews into typed records, using small readers that take an
 * unknown value and give a typed one or undefined. readPreviewResults goes through an array of
 * answers and readArchiveFiles through rows of an archive. Both reach the same preview reader,
 * whose content part picks a further reader by the value's tag.
 */
import type {
  ArchiveFile,
  AudioContent,
  DocumentContent,
  ImageContent,
  PreviewContent,
  PreviewData,
  PreviewedFile,
  PreviewRecord,
  VideoContent,
} from '../records/preview.ts';
import type { Tagged } from '../records/tagged.ts';
import {
  caseOf,
  listOf,
  number,
  type Reader,
  record,
  recordOf,
  tagged,
  text,
  valuesOf,
} from './fields.ts';

const recording = {
  transcode_url: text,
  transcript_url: text,
  transcript_permission: tagged,
  generated_captions_url: text,
  transcript_urls_by_lang: valuesOf(text),
  caption_urls_by_lang: valuesOf(text),
};
const document = caseOf<DocumentContent>({
  text_url_tmpl: text,
  image_url_tmpl: text,
  refresh_url: text,
  placeholder_image_url: text,
  autoprint_url: text,
  exit_url: text,
  supported_widths: listOf(number),
});
const plain = caseOf<Tagged<'archive' | 'raw_html' | 'restricted' | 'other'>>({});

/**
 * The Record type makes the compiler ask for a reader whenever PreviewContent gains a tag. The
 * keys also serve isKnown as the list of known tags.
 */
const readersByTag: Readonly<Record<PreviewContent['.tag'], Reader<PreviewContent>>> = {
  ssr_doc: document,
  cloud_doc: document,
  image: caseOf<ImageContent>({
    default_src: text,
    full_size_src: text,
    motion_photo_video_src: text,
    src_set: text,
    thumbnail_url_tmpl: text,
  }),
  video: caseOf<VideoContent>({
    ...recording,
    metadata_url: text,
    thumb_scrubber_vtt_url: text,
    transcode_urls_separate_resolutions: valuesOf(text),
    poster_url_tmpl: text,
  }),
  audio: caseOf<AudioContent>({ ...recording, waveform_url: text }),
  text: caseOf<Tagged<'text'> & { extracted_text?: string }>({ extracted_text: text }),
  linkfile: caseOf<Tagged<'linkfile'> & { url?: string }>({ url: text }),
  three_dimensional: caseOf<Tagged<'three_dimensional'> & { model_url?: string }>({
    model_url: text,
  }),
  excel: caseOf<Extract<PreviewContent, Tagged<'excel'>>>({
    workbook_data_url_tmpl: text,
    sheet_data_url_tmpl: text,
    tile_url_tmpl: text,
  }),
  archive: plain,
  raw_html: plain,
  restricted: plain,
  other: plain,
};

/** Kinds that only newer clients know count as "other". */
const content: Reader<PreviewContent> = (value) => {
  const tag = tagged(value)?.['.tag'];
  if (tag === undefined) return undefined;
  // The tag "image" passes the whole value to the image reader; an unlisted tag such as "hologram"
  // gives just { '.tag': 'other' }, without the fields that stood beside it.
  return isKnown(tag) ? readersByTag[tag](value) : { '.tag': 'other' };
};

function isKnown(tag: string): tag is PreviewContent['.tag'] {
  // Looks at own keys only. With `in`, a tag such as "toString" would count as known, and content
  // would call the inherited function as a reader.
  return Object.hasOwn(readersByTag, tag);
}

const preview = recordOf<PreviewRecord>({
  preview_url: text,
  file_type_extension: text,
  dimensions: recordOf({ width: number, height: number }),
  content,
});

/** Older servers send numbers. */
const id: Reader<string> = (value) => text(value) ?? number(value)?.toString();

const file = recordOf<PreviewedFile>({
  file_id: text,
  name: text,
  ns_id: id,
  fq_path: text,
  sj_id: id,
  url: text,
});

/** One result for each file that was asked about: what can't be read leaves its place empty. */
export const readPreviewResults: Reader<PreviewData[]> = (value) =>
  Array.isArray(value) ? value.map((entry) => readResult(record(entry)) ?? {}) : undefined;

/**
 * readPreviewResults names this constant before it is set, which works because the name is looked
 * up only when a call comes in. Where this gives undefined, {} takes the place, so answer 3 still
 * belongs to question 3.
 */
const readResult = recordOf<PreviewData>({
  file,
  file_size: number,
  preview,
  err: tagged,
});

export const readArchiveFiles = listOf(
  recordOf<ArchiveFile>({ subpath: text, filename: text, preview }),
);
