/*
 * Drives the banner in a browser page with a stubbed user agent, environment, account, onboarding
 * store and mail call. Each test goes through open, which renders the banner at '/' beside a
 * second route and collects the reported events as short strings. The onboarding values and the
 * queue of answers live at module level, so what one test stores is still there for the next,
 * which therefore resets the values it depends on.
 */
import { createMemoryRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AnalyticsContextProvider } from '#analytics/events/analytics-context.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { OnboardingValues } from '#services/onboarding/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { provideAccounts } from '#ui/page/sign-in/testing/provide-accounts.ts';
import { DesktopHandoffBanner } from './desktop-handoff-banner.tsx';

const phone =
  'Mozilla/5.0 (Linux; Android 15; Pixel 9) AppleWebKit/537.36 Chrome/140.0 Mobile Safari/537.36';
const computer = navigator.userAgent;
const userAgent = vi.spyOn(navigator, 'userAgent', 'get');

const values = new BehaviorSubject({} as OnboardingValues);
/**
 * One function for each expected call, taken from the front. They are functions rather than
 * promises, so a rejection comes into being only when the call is made.
 */
let answers: (() => Promise<object>)[] = [];
const main = startTestProcess();
provideAccounts(main, new BehaviorSubject({ account_id: 'a', email: 'maya@a.example' }));
main.provide('onboarding', {
  getAll: async () => values.value,
  onboardingValuesObservable: () => values,
  set: async (key, value) => values.next({ ...values.value, [key]: value }),
});
main.provide('hvk-api', { callApiV2: () => answers.shift()?.() as never });

async function open(surface: 'web' | 'desktop', agent: string) {
  // The banner decides during its render whether to appear, so the agent and the surface have to
  // be set before it is drawn.
  userAgent.mockReturnValue(agent);
  setEnvironmentContext({ surface } as never);
  const router = createMemoryRouter([
    { path: '/', element: <DesktopHandoffBanner /> },
    { path: '/stacks', element: 'Stacks' },
  ]);
  const events: string[] = [];
  const reportQepEvent = async ({ action = '', properties = {} }) => {
    // An event without a state joins to 'shown ' and is trimmed to 'shown'; one with a state
    // becomes 'send start'.
    events.push([action, (properties as { eventState?: string }).eventState].join(' ').trim());
  };
  const screen = await renderInTheme(
    <AnalyticsContextProvider value={{ reportQepEvent } as never}>
      <RouterProvider router={router} />
    </AnalyticsContextProvider>,
  );
  return { screen, router, events, banner: screen.getByText(/^You’ll get more out of Vesk/) };
}

test('people with a phone get a link by e-mail, and are left alone for a day after they said no', async () => {
  // Neither condition is enough alone: a phone's agent on the desktop surface and a computer's
  // agent on the web both leave the banner out.
  for (const [surface, agent] of [
    ['desktop', phone],
    ['web', computer],
  ] as const) {
    const { screen, banner } = await open(surface, agent);
    await expect.element(banner).not.toBeInTheDocument();
    await screen.unmount();
  }
  const { screen, banner, events } = await open('web', phone);
  answers = [() => Promise.reject(new Error('busy')), async () => ({})];
  await screen.getByRole('button', { name: 'Send magic link' }).click();
  await expect.element(screen.getByText('Please try again')).toBeVisible();
  await screen.getByRole('button', { name: 'Resend magic link' }).click();
  await expect.element(screen.getByText('Sent magic link to maya@a.example')).toBeVisible();
  await screen.getByRole('button', { name: 'Close' }).click();
  await expect.element(banner).not.toBeInTheDocument();
  expect(events).toEqual([
    'shown',
    'send start',
    'send failed',
    'send start',
    'send success',
    'dismiss',
  ]);

  await screen.unmount();
  const { latestDismissedMs = 0 } = { ...Object(values.value.dismissedDesktopHandoffBanner) };
  // Moves the stored time back by 86,400,000 ms, so the 24 hours have run out by the time the
  // banner is opened again.
  const aDayBefore = { latestDismissedMs: latestDismissedMs - 24 * 3_600_000, dismissedCount: 1 };
  values.next({ dismissedDesktopHandoffBanner: aDayBefore } as never);
  await expect.element((await open('web', phone)).banner).toBeVisible();
});

test('who leaves the page meanwhile hears no more of it', async () => {
  values.next({} as OnboardingValues);
  const { screen, router, events } = await open('web', phone);
  const sending = Promise.withResolvers<object>();
  answers = [() => sending.promise];
  await screen.getByRole('button', { name: 'Send magic link' }).click();
  // The route without the banner takes over while the request is pending, which unmounts the hook
  // that awaits it.
  await router.navigate('/stacks');
  await expect.element(screen.getByText('Stacks')).toBeVisible();
  sending.resolve({});
  await vi.waitFor(() => expect(events.at(-1)).toBe('send canceled'), 20_000);
  await expect.element(screen.getByText('Sent magic link')).not.toBeInTheDocument();
});
