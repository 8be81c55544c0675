import { t } from '#i18n/i18n.ts';
import { AddApps, Image } from '#ui/design/icons/glyphs.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import * as styles from '../list/list.css.ts';
import { glyph, namedRow } from './display-parts.tsx';
import type { RowKind } from './row-kind.ts';

export const addApps: RowKind<'add-apps'> = {
  display: ({ result }, { query }) => ({
    ...namedRow(AddApps, result.title, query),
    details: [result.subtitle],
  }),
  callToAction: () => '',
  launch: (_, { navigate }) => void navigate('/settings/apps'),
  ending: 'opened',
};

/** Whoever attaches the picture says what the row opens. */
export const imageSearch: RowKind<'image-similarity-search'> = {
  display: () => ({ icon: glyph(Image), title: t('find_similar_images') }),
  callToAction: () => '',
  launch() {},
  ending: 'opened',
};

/** A place for what the cloud is still looking for. */
export const skeleton: RowKind<'skeleton'> = {
  display({ uuid }) {
    // Different lengths look like texts. They follow from the id, so that none changes.
    const width = 200 + (Number.parseInt(uuid.slice(0, 2), 16) % 5) * 24;
    return {
      icon: <Skeleton.Box width={24} height={24} withBorderRadius="small" />,
      title: (
        <span className={styles.waitingTitle}>
          <Skeleton.Box width={width} height={10} />
        </span>
      ),
      details: [
        <span key="details" className={styles.waitingDetails}>
          <Skeleton.Box width={width / 2} height={8} />
        </span>,
      ],
    };
  },
  callToAction: () => '',
  launch() {},
  ending: 'opened',
};

/** Tells the omnibox something. */
export const invisible: RowKind<'loading-completion' | 'ui-element'> = {
  callToAction: () => '',
  launch() {},
  ending: 'opened',
};
