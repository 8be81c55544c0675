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
  const event = { uuid: 'a', title: 'Review', startTime: 0, endTime: Infinity, allDay: false };
  const row = { current: document.body };
  const screen = await renderInTheme(
    <MemoryRouter>
      <CalendarEventActions event={event} observerRef={row} />
    </MemoryRouter>,
  );
  await expect.element(screen.getByRole('alert')).toBeVisible();
  // The row listens from a moment after it has shown the failure.
  await expect.poll(() => cloudIsBack$.observed).toBe(true);
  isAway = false;
  cloudIsBack$.next();
  await expect.element(screen.getByRole('button', { name: 'Sum up' })).toBeVisible();
  await expect.element(screen.getByRole('alert')).not.toBeInTheDocument();
});
