/*
 * Checks that the hidden date and the visible day of a tile come from different sources.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { CalendarDateIcon } from './calendar-date-icon.tsx';

// 22:30 at five hours behind is 03:30 on the 19th in universal time.
it('reads the date of universal time, whatever day the tile shows', async () => {
  await renderInTheme(
    <CalendarDateIcon
      date={new Date('2027-03-18T22:30:00-05:00')}
      dateFormatterFn={() => ({ namedDay: 'Thu', numericDay: '18' })}
    />,
  );
  await expect.element(page.getByRole('time')).toHaveTextContent('2027-03-19');
  await expect.element(page.getByText('18', { exact: true })).toBeVisible();
});
