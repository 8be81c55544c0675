/*
 * Puts the same day on a row of tiles, one for each size. All are given a badge, but the small
 * tile leaves it out.
 */
import type { Examples } from '../gallery/examples.ts';
import { Check } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Cluster } from '../layout/cluster.tsx';
import { CalendarDateIcon } from './calendar-date-icon.tsx';

const sizes = ['small', 'medium', 'large', 'xlarge', '2xlarge', '3xlarge'] as const;

export const examples: Examples = {
  // The formatter ignores its date, so the tiles look the same in whatever time zone they are
  // drawn.
  CalendarDateIcon: () => (
    <Cluster gap="12">
      {sizes.map((size) => (
        <CalendarDateIcon
          key={size}
          size={size}
          date={new Date('2027-03-18T12:00:00Z')}
          dateFormatterFn={() => ({ namedDay: 'Thu', numericDay: '18' })}
          badge={<UIIcon src={Check} size="small" />}
        />
      ))}
    </Cluster>
  ),
};
