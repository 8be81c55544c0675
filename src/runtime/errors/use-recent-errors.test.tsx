/*
 * Renders the hook in a browser and adds reports from outside React, to see that the page follows
 * the list.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { addRecentError } from './recent-errors.ts';
import { useRecentErrors } from './use-recent-errors.ts';

function History() {
  const reports = useRecentErrors();
  return (
    <p>
      {reports.length} reports, last {reports[0]?.error.message}, first{' '}
      {reports.at(-1)?.error.message}
    </p>
  );
}

function addReport(number: number): void {
  addRecentError({
    severity: 'logOnly',
    error: { name: 'Error', message: `#${number}` },
    context: { app: 'pelloc', process: 'renderer' },
    timestamp: number,
  });
}

test('the last hundred errors are shown, also those to come', async () => {
  // Added before rendering, so the first text shows that reports from earlier are included.
  addReport(1);
  const screen = await render(<History />);
  await expect.element(screen.getByText('1 reports, last #1, first #1')).toBeVisible();
  // Brings the total to 101. The list holds 100 with the newest in front, so #1 falls out and #2
  // becomes the oldest.
  for (let number = 2; number <= 101; number += 1) addReport(number);
  await expect.element(screen.getByText('100 reports, last #101, first #2')).toBeVisible();
});
