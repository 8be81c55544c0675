/*
 * Puts the local server's address before the addresses in a preview record, so that contents are
 * asked for there. The record's own address and its content go through one function, `proxied`,
 * and the content's tag picks from a table which of its fields are addresses. Records are copied,
 * never changed in place.
 */
import type { PreviewContent, PreviewRecord } from '#api/records/preview.ts';

/**
 * Pages from a server on this machine, as in development, may not ask other hosts for contents: that server
 * does it for them, below "/preview_proxy/".
 */
export function rewritePreviewUrlsForProxy(
  preview: PreviewRecord,
  origin = location.origin,
): PreviewRecord {
  if (!origin.includes('http://localhost')) return preview;
  // Empty and relative addresses don't parse and stay as they are. The address goes in as it was
  // written, not as parsed, so that places like `{page}` in templates can still be filled.
  const proxied = (address: string) =>
    URL.canParse(address) ? `${origin}/preview_proxy/${address}` : address;
  const { preview_url, content } = preview;
  return {
    ...preview,
    ...(preview_url !== undefined && { preview_url: proxied(preview_url) }),
    ...(content && { content: rewriteContent(content, proxied) }),
  };
}

function rewriteContent(
  content: PreviewContent,
  proxied: (address: string) => string,
): PreviewContent {
  const names = addressFields[content['.tag']] ?? [];
  const mapOf = (addresses: Readonly<Record<string, string>> = {}) =>
    Object.fromEntries(Object.entries(addresses).map(([name, url]) => [name, proxied(url)]));
  const rewritten = Object.entries(content).map(([name, value]) => {
    if (typeof value !== 'string' || !names.includes(name)) return [name, value];
    return [name, name === 'src_set' ? rewriteCandidates(value, proxied) : proxied(value)];
  });
  const result: PreviewContent = Object.assign({ ...content }, Object.fromEntries(rewritten));
  // Only these two kinds have addresses in maps by language. A map that is absent comes out as an
  // empty one.
  if (result['.tag'] !== 'video' && result['.tag'] !== 'audio') return result;
  return {
    ...result,
    transcript_urls_by_lang: mapOf(result.transcript_urls_by_lang),
    caption_urls_by_lang: mapOf(result.caption_urls_by_lang),
  };
}

/** "https://… 100w, https://… 200w" */
function rewriteCandidates(candidates: string, proxied: (address: string) => string): string {
  // An address is what stands at the start or after a comma with a space. The "100w" follows a
  // space alone, so it's left as it is.
  return candidates.replace(/(^|,\s+)(\S+)/g, (_, before: string, url: string) => {
    return `${before}${proxied(url)}`;
  });
}

const ofDocuments = [
  'text_url_tmpl',
  'image_url_tmpl',
  'refresh_url',
  'placeholder_image_url',
  'autoprint_url',
];

/**
 * A field that isn't listed under its tag keeps its address, and a tag without a row keeps them
 * all.
 */
const addressFields: Readonly<Partial<Record<PreviewContent['.tag'], readonly string[]>>> = {
  excel: ['workbook_data_url_tmpl', 'sheet_data_url_tmpl', 'tile_url_tmpl'],
  video: [
    'transcode_url',
    'transcript_url',
    'metadata_url',
    'thumb_scrubber_vtt_url',
    'poster_url_tmpl',
    'generated_captions_url',
  ],
  audio: ['transcript_url', 'generated_captions_url', 'transcode_url', 'waveform_url'],
  linkfile: ['url'],
  ssr_doc: ofDocuments,
  cloud_doc: ofDocuments,
  image: [
    'thumbnail_url_tmpl',
    'default_src',
    'full_size_src',
    'src_set',
    'motion_photo_video_src',
  ],
  text: ['extracted_text'],
  three_dimensional: ['model_url'],
};
