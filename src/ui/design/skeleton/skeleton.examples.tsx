/*
 * Gallery entries for the single shapes, put together as a page might do it, and for the two
 * ready-made loaders. The box asks for 330 pixels, the largest width that a skeleton takes from
 * its `width` prop.
 */
import type { Examples } from '../gallery/examples.ts';
import { Column } from '../layout/column.tsx';
import { SearchResultsSkeletonLoader } from './search-results-skeleton-loader.tsx';
import { Skeleton } from './skeleton.tsx';
import { WritingSkeletonLoader } from './writing-skeleton-loader.tsx';

export const examples: Examples = {
  Skeleton: () => (
    <Column gap="8">
      <div style={{ display: 'flex', alignItems: 'center', gap: 12 }}>
        <Skeleton.Avatar />
        <div style={{ flex: 1 }}>
          <Skeleton.Text width={240} />
          <Skeleton.Text size="xsmall" width={160} />
        </div>
      </div>
      <Skeleton.Box height={80} width={330} withBorderRadius="medium" />
    </Column>
  ),
  Writing: () => <WritingSkeletonLoader />,
  'Search results': () => <SearchResultsSkeletonLoader />,
};
