/*
 * Fills the hover card: a picture when one loads, then the title, the summary and up to three
 * facts about the origin. Item and metadata come in as props, the summary comes from its own hook,
 * and the facts are worked out anew at each render. Whatever is unknown is left out, so the card
 * also works without metadata.
 */
import { useState } from 'react';
import type { StackItem } from '#api/records/stack.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getInitials } from '#runtime/text/person-name.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { type PreviewAttribute, PreviewPanel } from '#ui/design/preview-panel/preview-panel.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { avatarOf, ConnectorIcon } from '#ui/features/results/entry.ts';
import { useStackItemSummary } from './item-summary.ts';
import { linkSourceOf } from './link-source.ts';
import { RetryableImage } from './retryable-image.tsx';
import * as styles from './stack-item-hover-card.css.ts';

export interface StackItemCardProps {
  item: StackItem;
  metadata: UrlMetadata | undefined;
}

/** An item's picture, summary and origin. */
export function StackItemCard({ item, metadata }: StackItemCardProps) {
  const { uuid, summarizableStatus } = metadata ?? {};
  // The summary hook gets the item's fields together with the two from the metadata; both are
  // undefined as long as there is no metadata.
  const { summary, isLoading } = useStackItemSummary({ ...item, uuid, summarizableStatus });
  // `||` rather than `??`, because an empty address must fall through as well: a null or ""
  // preview gives way to the thumbnail, and when both are empty no picture is mounted.
  const previewUrl = metadata?.previewUrl || metadata?.thumbnailUrl;
  // Holds the address that has loaded, not just a yes or no. When the preview changes, the
  // comparison fails and the frame hides again until the new picture is there.
  const [loadedUrl, setLoadedUrl] = useState<string>();
  const title = itemDisplayTitle(item);
  const attributes = useAttributes(item, metadata);
  const subtitle = isLoading ? <SummarySkeleton /> : summary;
  return (
    <div className={styles.card}>
      {previewUrl && (
        <span className={styles.preview} hidden={loadedUrl !== previewUrl}>
          <RetryableImage
            src={previewUrl}
            alt={title}
            metricsContext="stack_detail_item_preview_image"
            className={styles.image}
            onLoad={() => setLoadedUrl(previewUrl)}
          />
        </span>
      )}
      <div className={styles.facts}>
        <PreviewPanel
          title={<span className={styles.title}>{title}</span>}
          subtitle={subtitle}
          showSubtitle={Boolean(subtitle)}
          isTooltip
          {...(attributes.length > 0 && { attributes })}
        />
      </div>
    </div>
  );
}

/**
 * Stands in for the summary while it loads; screen readers skip it, since it says nothing.
 */
function SummarySkeleton() {
  return (
    <span aria-hidden="true" className={styles.skeleton}>
      <Skeleton.Box width={260} height={10} />
      <Skeleton.Box width={200} height={10} />
    </span>
  );
}

function useAttributes(item: StackItem, metadata: UrlMetadata | undefined): PreviewAttribute[] {
  const { t } = useTranslation();
  // An item without an address is looked up as "", which a link source must be able to take.
  const { app, name } = linkSourceOf(item.url ?? '');
  const { creator } = item;
  const modifiedMs = metadata?.contentLastModifiedMs;
  const attributes: PreviewAttribute[] = [];
  // The name can be known without an app that can be connected; then the text stands without an
  // icon.
  if (name) {
    const value = (
      <span className={styles.value}>
        {app && <ConnectorIcon connectorName={app} size={16} />}
        {name}
      </span>
    );
    attributes.push({ label: t('from_label'), value });
  }
  // Leaves out null, undefined and 0 alike: a time of 0 counts as unknown.
  if (modifiedMs) {
    const value = formatTimeAgo(modifiedMs, { capitalize: true });
    attributes.push({ label: t('modified_label'), value });
  }
  if (creator?.display_name) {
    const person = { email: creator.email, profilePhotoUrl: creator.profile_photo_url };
    const value = (
      <span className={styles.value}>
        <Avatar size="xsmall" hasNoOutline alt="" {...avatarOf(person)}>
          {getInitials(creator.display_name).slice(0, 1)}
        </Avatar>
        {creator.display_name}
      </span>
    );
    attributes.push({ label: t('modified_by_label'), value });
  }
  return attributes;
}
