import type { PreviewRecord } from '#api/records/preview.ts';
import {
  archiveExtensions,
  audioExtensions,
  cloudDocumentExtensions,
  documentExtensions,
  furtherImageExtensions,
  getDottedExtension,
  imageExtensions,
  linkFileExtensions,
  model3dExtensions,
  rawHtmlExtensions,
  spreadsheetExtensions,
  textExtensions,
  unsupportedExtensions,
  videoExtensions,
} from './file-extensions.ts';

/**
 * What kind of preview a file has: the cloud's tags for contents, and three states of the viewer. The texts
 * stand in logs and name the settings in `preview_types`.
 */
export const PreviewType = {
  Archive: 'archive',
  Audio: 'audio',
  CloudDoc: 'cloud_doc',
  Excel: 'excel',
  Text: 'text',
  Image: 'image',
  Linkfile: 'linkfile',
  RawHTML: 'raw_html',
  Restricted: 'restricted',
  SsrDoc: 'ssr_doc',
  Video: 'video',
  ThreeDimensional: 'three_dimensional',
  Other: 'other',
  Error: 'error',
  Loading: 'loading',
} as const;

export type PreviewType = (typeof PreviewType)[keyof typeof PreviewType];

/** What the cloud says of the content decides; without that, the ending of the name. */
export function getPreviewType(preview?: PreviewRecord, fileName?: string): PreviewType {
  if (preview?.content) return preview.content['.tag'];
  if (!fileName) return PreviewType.Error;
  const extension = getDottedExtension(fileName).toLowerCase();
  return typesByExtension.find(([extensions]) => extensions.has(extension))?.[1] ?? 'other';
}

/** The first list that holds an ending counts. */
const typesByExtension: readonly (readonly [ReadonlySet<string>, PreviewType])[] = [
  [spreadsheetExtensions, PreviewType.Excel],
  [documentExtensions, PreviewType.SsrDoc],
  [imageExtensions, PreviewType.Image],
  [videoExtensions, PreviewType.Video],
  [audioExtensions, PreviewType.Audio],
  [linkFileExtensions, PreviewType.Linkfile],
  [textExtensions, PreviewType.Text],
  [rawHtmlExtensions, PreviewType.RawHTML],
  [unsupportedExtensions, PreviewType.Error],
  [cloudDocumentExtensions, PreviewType.CloudDoc],
  [archiveExtensions, PreviewType.Archive],
  [furtherImageExtensions, PreviewType.Image],
  [model3dExtensions, PreviewType.ThreeDimensional],
];
