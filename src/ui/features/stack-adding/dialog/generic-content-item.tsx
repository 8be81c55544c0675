import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { Check, ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { Folder, Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import {
  findTexts,
  formatTimeAgo,
  HighlightedText,
  ResultMetadataLine,
  SearchResultIcon,
  useFirstView,
} from '#ui/features/results/entry.ts';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import { type ContentItem, folderExploreTarget } from '../content/content-item.ts';
import * as styles from './add-dialog.css.ts';

export interface GenericContentItemProps {
  id: string;
  item: ContentItem;
  /** The words of this search stand out in the title. */
  query?: string;
  isSelected: boolean;
  /** Whether this row takes the keys that are pressed in the field. */
  isActive?: boolean;
  onToggle: (item: ContentItem) => void;
  /** Looks into the folder. Only folders call it. */
  onExplore?: ((item: ContentItem) => void) | undefined;
  onShown?: (() => void) | undefined;
}

/** Something that can be chosen. A press on it chooses it, or no longer. */
export function GenericContentItem({
  id,
  item,
  query = '',
  isSelected,
  isActive = false,
  onToggle,
  onExplore,
  onShown,
}: GenericContentItemProps) {
  const { t } = useTranslation();
  const ref = useRef<HTMLLIElement>(null);
  useEffect(() => {
    if (isActive) ref.current?.scrollIntoView({ block: 'nearest' });
  }, [isActive]);
  useFirstView(ref, onShown);
  const canExplore = onExplore && folderExploreTarget(item);

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the field above the list has the keys
    // biome-ignore lint/a11y/useFocusableInteractive: the field keeps the focus, too
    <li
      ref={ref}
      id={id}
      // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: a list of choices
      role="option"
      aria-selected={isSelected}
      data-active={isActive || undefined}
      data-result-uuid={item.id}
      className={styles.result}
      // The field keeps the keyboard.
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => onToggle(item)}
    >
      <span className={styles.icon}>
        <ContentIcon item={item} />
        {item.picture && <ContentPicture key={item.picture} address={item.picture} />}
      </span>
      <span className={styles.texts}>
        <span className={styles.title}>
          <HighlightedText text={item.title} find={findTexts(query.split(/\s+/))} />
        </span>
        <span className={styles.facts}>
          <ContentFacts item={item} />
        </span>
      </span>
      {canExplore && (
        // biome-ignore lint/a11y/noStaticElementInteractions: the right arrow key does the same
        // biome-ignore lint/a11y/useKeyWithClickEvents: the right arrow key does the same
        <span
          className={styles.mark}
          title={t('result_open_button_text')}
          data-testid="explore-folder"
          onClick={(event) => {
            event.stopPropagation();
            onExplore(item);
          }}
        >
          <UIIcon src={ChevronRight} width={18} height={18} />
        </span>
      )}
      <span className={styles.mark} title={isSelected ? t('remove') : t('add')}>
        {isSelected ? (
          <span className={styles.chosen}>
            <UIIcon src={Check} width={14} height={14} />
          </span>
        ) : (
          <UIIcon src={Plus} width={18} height={18} />
        )}
      </span>
    </li>
  );
}

/** A picture covers the sign as soon as it is there. */
function ContentPicture({ address }: { address: string }) {
  const [isLoaded, setIsLoaded] = useState(false);
  return (
    <img
      src={address}
      alt=""
      loading="lazy"
      draggable={false}
      className={styles.picture}
      data-is-loaded={isLoaded || undefined}
      onLoad={() => setIsLoaded(true)}
    />
  );
}

export function ContentIcon({ item: { origin, url } }: { item: ContentItem }) {
  switch (origin.type) {
    case 'result':
      return <SearchResultIcon result={origin.result} size="medium" hidePopover isBadgeHidden />;
    case 'address':
      return <LinkFavicon url={url} size={20} />;
    case 'entry':
      return origin.entry['.tag'] === 'folder' ? (
        <UIIcon src={Folder} width={20} height={20} />
      ) : (
        <FileExtensionIcon extension={fileExtension(origin.entry.name ?? '')} size={20} />
      );
  }
}

export function ContentFacts({ item: { origin, url = '' } }: { item: ContentItem }) {
  switch (origin.type) {
    case 'result':
      return <ResultMetadataLine result={origin.result} />;
    case 'address':
      return URL.parse(url)?.host ?? url;
    case 'entry': {
      const { path_display, client_modified, server_modified } = origin.entry;
      const modified = Date.parse(client_modified ?? server_modified ?? '');
      return [path_display, Number.isNaN(modified) ? '' : formatTimeAgo(modified)]
        .filter(Boolean)
        .join(' · ');
    }
  }
}
