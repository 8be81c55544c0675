/*
 * Offers a chip with the number of similar pictures and, in a popover, a row for the current
 * picture and for each of the others. Documents with repeated addresses are dropped first, and the
 * count and the rows use what is left. Preview addresses are fetched in one batch, but not before
 * the chip comes near the viewport. Each address has to pass allowedPreview before a row loads it.
 * The current picture opens through the callback of the tile, the others through openResult.
 */
import { useQuery } from '@tanstack/react-query';
import { type ReactNode, useCallback, useRef, useState } from 'react';
import { isPreviewAddress } from '#api/preview-address.ts';
import type { RelatedDocument } from '#api/search-result.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Copy } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import {
  formatUpdatedAgo,
  ResultConnectorIcon,
  ResultFileTypeIcon,
  usePreviewThumbnail,
} from '#ui/features/results/entry.ts';
import { openResult } from '../actions/open-result.ts';
import type { PageResult } from '../driver/page-result.ts';
import * as styles from './multimedia-result-item.css.ts';
import { useOnVisible } from './use-on-visible.ts';

export interface PotentialDuplicatesMenuProps {
  result: PageResult;
  relatedDocuments: readonly RelatedDocument[];
  onCurrentResultClick: () => void;
}

/** Pictures that look the same, to choose the right one from. */
export function PotentialDuplicatesMenu({
  result,
  relatedDocuments,
  onCurrentResultClick,
}: PotentialDuplicatesMenuProps) {
  const { t } = useTranslation();
  const ref = useRef<HTMLButtonElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  // Only ever turns true, so scrolling away again doesn't switch the query off.
  const [isNear, setIsNear] = useState(false);
  const approach = useCallback(() => setIsNear(true), []);
  // The margin of 240px starts the loading before the chip is in sight, and with a threshold of 0
  // the slightest overlap is enough.
  useOnVisible(ref, approach, { threshold: 0, rootMargin: '240px' });
  const documents = withoutRepeats(relatedDocuments, result.url);
  // The current picture comes first, and missing or empty addresses vanish, because flatMap drops
  // an empty array.
  const urls = [result, ...documents].flatMap(({ url }) => url || []);
  // Until the answer arrives, or if it fails, the map is empty and the rows show their file type
  // icons. For the current picture this is just the fallback when its own previewUrl isn't
  // allowed.
  const { data: previews = {} } = useLinkPreviews(urls, isNear);
  // Has to stay below the hooks, as React needs them to run in the same order on each render. The
  // count can be zero although documents were given, namely if all of them share the address of
  // the picture.
  if (documents.length === 0) return null;
  const label = t('multimedia_potential_duplicate_count', { count: documents.length });

  return (
    <Popover
      open={isOpen}
      onToggle={setIsOpen}
      triggerStrategy="hover"
      hoverBufferTime={50}
      placement="bottom-start"
      spacing="small"
      hasScrollLock={false}
      trapFocus={false}
      withMotion={popoverMotion}
    >
      <Popover.Trigger asChild>
        <Chip
          ref={ref}
          size="small"
          className={styles.duplicates}
          onMouseDown={(event) => event.stopPropagation()}
          onClick={(event) => {
            event.preventDefault();
            // Keeps the click from the handlers of the surrounding tile.
            event.stopPropagation();
            // The pointer has opened it by being here, and a click doesn't mean the opposite.
            const isByPointer = event.detail > 0;
            // A click by mouse has a detail of at least 1 and leaves the menu open. One by
            // keyboard has 0 and toggles, so Enter opens the menu and a second Enter closes it.
            setIsOpen(isByPointer || !isOpen);
          }}
        >
          <Chip.IconAccessory>
            <UIIcon src={Copy} size="small" />
          </Chip.IconAccessory>
          <Chip.Content>{label}</Chip.Content>
        </Chip>
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={label} maxWidth={360}>
          <ul aria-label={label} className={styles.duplicateList}>
            <PotentialDuplicateRow
              result={result}
              time={result.providerUpdateAtMs}
              thumbnailUrl={
                allowedPreview(result.previewUrl) ?? allowedPreview(previews[result.url ?? ''])
              }
              badge={<Badge>{t('multimedia_current_image_badge')}</Badge>}
              onClick={onCurrentResultClick}
            />
            {documents.map((document) => (
              <PotentialDuplicateRow
                key={document.uuid}
                result={toMinimalResult(document)}
                time={document.providerUpdatedAtMs}
                thumbnailUrl={allowedPreview(previews[document.url])}
                onClick={() => void openResult(toMinimalResult(document))}
              />
            ))}
          </ul>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}

interface PotentialDuplicateRowProps {
  result: PageResult;
  /** Milliseconds since the epoch. */
  time: number | null | undefined;
  thumbnailUrl: string | undefined;
  badge?: ReactNode;
  onClick: () => void;
}

function PotentialDuplicateRow({
  result,
  time,
  thumbnailUrl,
  badge,
  onClick,
}: PotentialDuplicateRowProps) {
  // The hook runs even without an address, since hooks can't be skipped. As long as it gives no
  // image, the icon of the file type takes its place.
  const { base64Image } = usePreviewThumbnail(thumbnailUrl, 96);
  return (
    <li>
      <StylelessButton
        className={styles.duplicate}
        onClick={(event) => {
          // React passes events up the component tree, even out of an overlay drawn elsewhere in
          // the page. Without this, a click on a row would also reach the tile that holds the
          // menu.
          event.stopPropagation();
          onClick();
        }}
      >
        <span className={styles.duplicatePicture}>
          {base64Image ? (
            <img src={base64Image} alt="" draggable={false} className={styles.image} />
          ) : (
            <ResultFileTypeIcon result={result} size={20} />
          )}
        </span>
        <span className={styles.duplicateTexts}>
          <span className={styles.duplicateTitle}>
            {result.title}
            {badge}
          </span>
          <span className={styles.fact}>
            <ResultConnectorIcon result={result} size={16} />
            {formatUpdatedAgo(time)}
          </span>
        </span>
      </StylelessButton>
    </li>
  );
}

/** What stands at one address is one document, and the picture is no duplicate of itself. */
function withoutRepeats(
  documents: readonly RelatedDocument[],
  ownUrl: string | null | undefined,
): RelatedDocument[] {
  const known = new Set([ownUrl]);
  // The add is there for its side effect, and returns the set, which counts as true. With own
  // address A, the addresses A, B, B leave the first B. Documents without an address can't be
  // compared and are all kept.
  return documents.filter(({ url }) => !url || (!known.has(url) && known.add(url)));
}

/** Where the pictures of links are. */
function useLinkPreviews(urls: readonly string[], isEnabled: boolean) {
  // The addresses are part of the key, so an equal list finds the cached answer, and a changed one
  // is fetched anew.
  return useQuery({
    queryKey: ['linkPreviews', urls],
    queryFn: async (): Promise<Record<string, string>> => {
      const files = urls.map((url) => ({ url }));
      const { results = [] } = await getp('hvk-api').callApiV2('previewsGetPreviewDataBatch', {
        files,
      });
      return Object.fromEntries(
        results.flatMap(({ preview }, index) => {
          // The answer is matched to the request by position alone, so urls must be the very list
          // that was sent. If the second of three has no preview, the record holds the first and
          // the third under their own addresses.
          const url = urls[index];
          return url && preview?.preview_url ? [[url, preview.preview_url]] : [];
        }),
      );
    },
    enabled: isEnabled && urls.length > 0,
  });
}

/** Only the cloud's own hosts: the user's token goes along. */
function allowedPreview(address: string | null | undefined): string | undefined {
  // URL.parse gives null for an address it can't read instead of throwing, so broken, empty and
  // missing ones all end as undefined, the same as those of other hosts.
  const url = address && URL.parse(address);
  return url && isPreviewAddress(url) ? url.href : undefined;
}

/**
 * Gives a related document the shape that openResult and the icons take. The record type is fixed,
 * and a connectorInfo of null is left out instead of being passed on.
 */
function toMinimalResult({ uuid, title, url, connectorInfo }: RelatedDocument): PageResult {
  return {
    uuid,
    title,
    url,
    recordType: { '.tag': 'document' },
    ...(connectorInfo && { connectorInfo }),
  };
}
