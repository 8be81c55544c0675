/*
 * Renders one event's actions against a faked assistant and follows them through an outage, a
 * recovery and a change of the meeting. The fake reads isAway on each request, so flipping that
 * flag decides between an error and one proposal. The return of the cloud is signalled after the
 * component subscribes, since an earlier signal could be missed.
 */
import { MemoryRouter } from 'react-router';
import { NEVER, of, throwError } from 'rxjs';
import { expect, test } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { cloudIsBack$ } from '#ui/page/queries/cloud-is-back.ts';
import { CalendarEventActions } from './calendar-event-actions.tsx';

test('what couldn’t be proposed while the cloud was away is there once it is back', async () => {
  let isAway = true;
  const main = startTestProcess();
  main.provide('vesk-auth', { listenForSignIn: () => NEVER });
  main.provide('hvk-api', {
    callApiV2: (async () => ({ models: [] })) as never,
    grpc: {
      getConversationResponse: () => {
        if (isAway) return throwError(() => new Error('away'));
        const text = '{"actions": [{"label": "Sum up", "params": {"prompt": "Sum it up"}}]}';
        return of({ messages: [{ messageType: { case: 'assistantMessage', value: { text } } }] });
      },
    } as never,
  });
  // An event that has ended or lasts all day is never asked about, so this one ends at Infinity.
  const event = { uuid: 'a', title: 'Review', startTime: 0, endTime: Infinity, allDay: false };
  const row = { current: document.body };
  const actionsFor = (shown: typeof event & { providerUpdatedAtMs?: number }) => (
    <MemoryRouter>
      <CalendarEventActions event={shown} observerRef={row} />
    </MemoryRouter>
  );
  const screen = await renderInTheme(actionsFor(event));
  await expect.element(screen.getByRole('alert')).toBeVisible();
  // The row listens from a moment after it has shown the failure.
  await expect.poll(() => cloudIsBack$.observed).toBe(true);
  isAway = false;
  cloudIsBack$.next();
  await expect.element(screen.getByRole('button', { name: 'Sum up' })).toBeVisible();
  await expect.element(screen.getByRole('alert')).not.toBeInTheDocument();

  // What was proposed for the meeting as it was names its old time.
  isAway = true;
  // The fake fails again by now, so no fresh answer can bring the chip back and hide a stale one.
  await screen.rerender(actionsFor({ ...event, providerUpdatedAtMs: 1 }));
  await expect.element(screen.getByRole('button', { name: 'Sum up' })).not.toBeInTheDocument();
});
