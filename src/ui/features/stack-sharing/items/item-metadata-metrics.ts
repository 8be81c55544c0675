/*
 * Counts, as tagged metrics, whether item previews load and how much is known of an item's link.
 * Both exported functions start their tags from linkTags and send booleans as strings. Gaps and
 * load errors are also logged, with the ids and status from idsOf but without URL or title. No
 * state is kept here, so calling twice counts twice.
 */
import type { StackItem } from '#api/records/stack.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';

const log = tagged('stack-item-metadata');
const metrics = createMetrics('stacks/stack_page/stack_item_previews');

/** Where on the page the picture of an item stands. */
export type PreviewLayout = 'grid' | 'table' | 'panel' | 'selection-bar';

/** Counts whether the picture of an item could be shown. */
export function reportStackItemPreviewLoad(
  item: StackItem,
  metadata: UrlMetadata | null | undefined,
  result: 'success' | 'error',
  layout: PreviewLayout,
): void {
  // Without metadata neither success nor error is counted, since the link tags are built from it.
  if (!metadata) return;
  // Looks at previewUrl alone, while the tag of the same name in item_metadata_result also accepts
  // a thumbnail, so the two cannot be compared directly.
  const hasPreviewUrl = String(Boolean(metadata.previewUrl));
  const tags = { ...linkTags(metadata), hasPreviewUrl, layout, result };
  metrics.recordCountRemote('preview_load_result', 1, tags);
  if (result === 'error') {
    log.errorRemoteNoPii('stack item preview load error', idsOf(item, metadata));
  }
}

/** Counts how much is known of an item's link. Once for each answer that tells something new. */
export function logStackItemMetadataResult(
  item: StackItem,
  metadata: UrlMetadata,
  extraTags: Readonly<Record<string, string>> = {},
): void {
  const known = {
    hasPreviewUrl: Boolean(metadata.previewUrl || metadata.thumbnailUrl),
    hasTitle: Boolean(metadata.title),
    isSummarizable: metadata.summarizableStatus === 'ok',
  };
  const missing = [
    [known.hasPreviewUrl, 'stack item missing preview'],
    [known.hasTitle, 'stack item missing title'],
    [known.isSummarizable, 'stack item not summarizable'],
  ] as const;
  // One log line for each gap: an item of which only the title is known logs two, for the preview
  // and for the summary.
  for (const [isKnown, message] of missing) {
    if (!isKnown) log.infoRemoteNoPii(message, idsOf(item, metadata));
  }
  metrics.recordCountRemote('item_metadata_result', 1, {
    ...linkTags(metadata),
    ...Object.fromEntries(Object.entries(known).map(([name, value]) => [name, String(value)])),
    hasMetadata: 'true',
    bestEffortExt: pictureExtensionOf(metadata.title),
    managed: String(item.managed_status?.['.tag'] === 'managed_status_managed'),
    ...extraTags,
  });
}

const pictureExtensions = ['jpg', 'jpeg', 'png', 'gif', 'svg', 'webp', 'bmp', 'ico'];

/** Titles of pictures are often their file names, or only the ending. */
function pictureExtensionOf(title: string): string {
  // Falls back to the whole title when there is no extension, so 'webp' counts as 'webp'.
  // 'Harbour.PNG' is lowered to 'png', and 'Plan 2.1' ends as 'none'. Matching against the fixed
  // list keeps free text from titles out of the tag.
  const extension = (fileExtension(title) || title).toLowerCase();
  return pictureExtensions.includes(extension) ? extension : 'none';
}

function linkTags({ url, thumbnailUrl }: UrlMetadata) {
  const domain = buildSettings.makerWebHost.replace(/^www\./, '');
  return {
    hasLinkKey: String(url.includes('?lkey=') && url.includes(domain)),
    hasThumbnailUrl: String(Boolean(thumbnailUrl)),
    isHavlundSharedLink: String(url.includes(`${domain}/shared`)),
  };
}

/** Addresses stay here: they may hold keys. */
function idsOf({ api_file_id = '', branded_type, id_3p }: StackItem, metadata: UrlMetadata) {
  const { uuid = '', summarizableStatus = '' } = metadata;
  return {
    api_file_id,
    branded_type: branded_type ?? '',
    id_3p: id_3p ?? '',
    uuid,
    summarizableStatus,
  };
}
