/*
 * Shows found pictures and films in two settings: a full section that switches between tiles and a
 * list, and one short row among other results. Both hand their props to MediaTiles, which loads
 * what the items share, draws them up to a limit and decides what a click opens. Files of this
 * machine go to openResult, while other results go to the multimedia viewer together with their
 * neighbours. The chosen view is local state, so it starts as a grid again when the section is
 * mounted anew.
 */
import { type ReactNode, useState } from 'react';
import { searchConfig } from '#api/search-config.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Grid, List } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { isDesktopLocalFileResult } from '#ui/features/results/entry.ts';
import { openResult } from '../actions/open-result.ts';
import type { PageResult } from '../driver/page-result.ts';
import { SearchResultSectionHeader } from '../list/result-list-section.tsx';
import { useMultimediaSearchResult } from '../preview/media-preview-state.ts';
import { useScrubberThumbs } from '../scrubber/use-scrubber-thumbs.ts';
import * as styles from './multimedia-result-item.css.ts';
import { MultimediaResultItem, type MultimediaResultItemProps } from './multimedia-result-item.tsx';
import { useMediaActions } from './use-media-actions.ts';

export interface MediaSectionProps {
  results: readonly PageResult[];
  query: string;
  activeFilters: readonly SearchFilter[];
  onShownResult: (result: PageResult) => void;
}

/** All pictures and films that were found, as tiles or as a list. */
export function MediaGrid({ children, ...section }: MediaSectionProps & { children?: ReactNode }) {
  const { t } = useTranslation();
  const [view, setView] = useState<'grid' | 'list'>('grid');
  // Both buttons share the one view state, so exactly one is pressed at a time, and aria-pressed
  // tells that to screen readers.
  const renderChoice = (choice: typeof view, label: string, icon: typeof Grid) => (
    <IconButton
      variant={view === choice ? 'opacity' : 'borderless'}
      size="small"
      aria-label={label}
      aria-pressed={view === choice}
      onClick={() => setView(choice)}
    >
      <UIIcon src={icon} size="small" />
    </IconButton>
  );
  return (
    <section aria-label={t('aria_search_results_list')}>
      <div className={styles.views}>
        {children}
        {renderChoice('grid', t('sections_grid_view'), Grid)}
        {renderChoice('list', t('sections_list_view'), List)}
      </div>
      <MediaTiles {...section} view={view} />
    </section>
  );
}

export interface MediaStripProps extends MediaSectionProps {
  onViewAll: () => void;
}

/** As many as fit into a row between the other results. */
export function MediaStrip({ onViewAll, results, ...section }: MediaStripProps) {
  const { t } = useTranslation();
  return (
    <section aria-label={t('images')}>
      <SearchResultSectionHeader
        label={t('images')}
        viewAllLabel={t('see_all')}
        onViewAll={onViewAll}
      />
      <MediaTiles {...section} results={results.slice(0, stripCount)} view="strip" />
    </section>
  );
}

/**
 * MediaStrip reads this during rendering, when the module has long been evaluated, so it may stand
 * below its use. Three results give three tiles, eight give the first five.
 */
const stripCount = 5;

function MediaTiles({
  results,
  view,
  ...tileProps
}: MediaSectionProps & Pick<MultimediaResultItemProps, 'view'>) {
  // Made once here and passed down, so the tiles share one set of actions for the query.
  const actions = useMediaActions(tileProps.query);
  const thumbs = useScrubberThumbs(results);
  const { openMultimediaSearchResult, setIsOpen } = useMultimediaSearchResult();
  // Limits what is drawn, not what the viewer can reach. In a strip the results were already cut
  // to five, so the smaller of both numbers counts.
  const shown = results.slice(0, searchConfig.maxResultsToDisplay);
  return (
    <div className={styles.tiles({ view })}>
      {shown.map((result, position) => (
        <MultimediaResultItem
          key={result.uuid}
          result={result}
          view={view}
          actions={actions}
          position={position}
          {...tileProps}
          thumbScrubberVttUrl={thumbs[result.url ?? '']}
          onOpen={(opened, options) => {
            // Only the cloud makes the previews that are shown there.
            if (isDesktopLocalFileResult(opened)) return void openResult(opened);
            // Taken from results and not from shown, so the arrows of the viewer can go past the
            // last drawn tile. Local files are left out, as the viewer has no preview for them.
            const others = results.filter((it) => !isDesktopLocalFileResult(it));
            openMultimediaSearchResult(opened, others, tileProps.query, options);
            setIsOpen(true);
          }}
        />
      ))}
      {view === 'grid' && <span className={styles.rest} />}
    </div>
  );
}
