import { QueryClientProvider, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { renderHook } from 'vitest-browser-react';
import { ApiResponseError } from '#api/api-response-error.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import { loadAgainAfterFailures } from '#ui/page/queries/load-again.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import type { SignInStatus } from '#ui/page/sign-in/sign-in.ts';
import { forgetSignIn, useNotedSignIn } from './last-sign-in.ts';
import { LauncherSignIn } from './launcher-sign-in.tsx';
import { LoginScreen } from './login-screen.tsx';
import { useSignedInNetworkCheck } from './network-checks.tsx';
import { NetworkNotice } from './network-notice.tsx';
import { useNetworkProbe } from './use-network-probe.ts';

const patience = { timeout: 20_000 };
const events: unknown[] = [];
let isCloudThere = true;
let isCloudBroken = false;
const main = startTestProcess();
main.provide('hvk-api', {
  callApiV2: (async () => {
    if (!isCloudThere) throw new Error('no way');
    if (isCloudBroken) throw new ApiResponseError('check/app', 500, {});
    return {};
  }) as never,
});
// Nobody has signed in on the web.
main.provide('experimentation', { getCachedOrFetchFeatureValue: async () => true });
main.provide('pelloc-browser-data', { logInUsingBrowserHistoryLofthand: async () => false });
main.provide('product-logging', {
  reportPreAuthQepEvent: async (event) => {
    events.push([event.object, event.properties?.featureLine]);
    return event;
  },
});

beforeEach(() => {
  isCloudThere = true;
  isCloudBroken = false;
  events.length = 0;
  Object.assign(buildSettings, { networkProbeIntervalMs: 50, networkRetryIntervalMs: 50 });
});

/** As the application's root does it. */
function Host({ status, onLogin }: { status: SignInStatus; onLogin: () => void }) {
  const [showWelcomeLoading, setShowWelcomeLoading] = useState<boolean>();
  return (
    <LoginScreen
      status={status}
      errorText={status === 'error' ? 'It failed' : ''}
      onLogin={onLogin}
      showWelcomeLoading={showWelcomeLoading}
      setShowWelcomeLoading={setShowWelcomeLoading}
    />
  );
}

async function openLogin(status: SignInStatus) {
  const onLogin = vi.fn();
  const screen = await renderInTheme(<Host status={status} onLogin={onLogin} />);
  const setStatus = (next: SignInStatus) =>
    screen.rerender(<Host status={next} onLogin={onLogin} />);
  return { screen, onLogin, setStatus };
}

test('nothing shows before it is known whether somebody is signed in, then one thing to do', async () => {
  const { screen, onLogin, setStatus } = await openLogin('initializing');
  expect(screen.container.textContent).toBe('');
  await setStatus('none');
  const button = screen.getByRole('button', { name: 'Sign up or log in' });
  await expect.element(button).toBeEnabled();
  const said = () => document.querySelector('[aria-live="polite"]:not([role])')?.textContent;
  await vi.waitFor(() => expect(said()).toContain('Get started'), patience);
  const element = button.element();
  // From within the page: by way of the test runner a slow machine would miss the button's rest.
  const click = () => element instanceof HTMLElement && element.click();
  click();
  await vi.waitFor(() => expect(element).toBeDisabled(), patience);
  click();
  expect(onLogin).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(events).toContainEqual(['vesk_login', 'onboarding']), patience);
  await expect.element(button).toBeEnabled();

  await setStatus('finishing');
  await expect.element(screen.getByText('Getting things ready for you…')).toBeVisible();
  await setStatus('error');
  await expect.element(screen.getByRole('alert')).toHaveTextContent('It failed');
  await screen.getByRole('button', { name: 'Try again' }).click();
  expect(onLogin).toHaveBeenCalledTimes(2);
});

test('who is signed out by the cloud is told so; who signs out isn’t', async () => {
  await renderHook(() => useNotedSignIn(true));
  const { screen } = await openLogin('none');
  const notice = screen.getByText(/^You’ve been signed out/);
  await expect.element(notice).toBeVisible();
  await screen.unmount();
  forgetSignIn();
  await openLogin('none');
  await expect.element(screen.getByRole('button', { name: 'Sign up or log in' })).toBeVisible();
  await expect.element(notice).not.toBeInTheDocument();
});

test('a notice says that the cloud is away, and leaves when it is back', async () => {
  isCloudThere = false;
  const { screen } = await openLogin('none');
  const notice = screen.getByRole('dialog', { name: 'Could not connect to the Internet' });
  await expect.element(notice).toBeVisible();
  await notice.getByRole('button', { name: 'Try again' }).click();
  await expect.element(notice).toBeVisible();
  isCloudThere = true;
  await expect.element(notice).not.toBeInTheDocument();
});

async function readList(): Promise<string> {
  if (!isCloudThere) throw new Error('no way');
  return 'All of it';
}

function Work() {
  const notice = useSignedInNetworkCheck({});
  return (
    <>
      {notice}
      <input aria-label="Draft" />
    </>
  );
}

test('whoever is at work keeps the keyboard while the cloud is away, and learns what is wrong', async () => {
  isCloudThere = false;
  const screen = await renderInTheme(<Work />);
  const draft = screen.getByRole('textbox', { name: 'Draft' });
  await draft.click();
  await expect.element(screen.getByText('Could not connect to the Internet')).toBeVisible();
  await userEvent.keyboard('on');
  await expect.element(draft).toHaveValue('on');
  // The network is back, the cloud isn't.
  isCloudBroken = true;
  isCloudThere = true;
  const notice = screen.getByRole('alert');
  await expect.element(notice).toMatchTextContent(/Vesk has a problem/);
  expect(notice.element().textContent).not.toContain('Internet');
});

function Listed() {
  const { data, status } = useQuery({ queryKey: ['listed'], queryFn: readList, retry: false });
  return <output>{data ?? status}</output>;
}

function loadingAgain(): Disposable {
  const following = loadAgainAfterFailures();
  return { [Symbol.dispose]: () => following.unsubscribe() };
}

function Kept() {
  const [text, setText] = useState('missing');
  useWhenCloudIsBack(text === 'missing' ? () => setText('Here') : undefined);
  return <output aria-label="Kept">{text}</output>;
}

test('what a page could not load comes by itself, however short the cloud was away', async () => {
  isCloudThere = false;
  Object.assign(buildSettings, { networkProbeIntervalMs: 600_000 });
  using _ = loadingAgain();
  const screen = await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <NetworkNotice />
      <Listed />
      <Kept />
    </QueryClientProvider>,
  );
  const list = screen.getByRole('status').first();
  await expect.element(list).toHaveTextContent('error');
  // The notice asks rarely, but at once when something is missing.
  await expect.element(screen.getByRole('alert')).toBeVisible();
  isCloudThere = true;
  await expect.element(list).toHaveTextContent('All of it');
  await expect.element(screen.getByRole('status', { name: 'Kept' })).toHaveTextContent('Here');
});

test('whoever asks learns once that the cloud is back; without an interval nobody asks', async () => {
  isCloudThere = false;
  const onRecovery = vi.fn();
  let intervalMs = 50;
  const { result, rerender } = await renderHook(() => useNetworkProbe({ intervalMs, onRecovery }));
  await vi.waitFor(() => expect(result.current.problem).toBe('network_error'), patience);
  expect(onRecovery).not.toHaveBeenCalled();
  isCloudThere = true;
  await vi.waitFor(() => expect(onRecovery).toHaveBeenCalledOnce(), patience);
  isCloudThere = false;
  await vi.waitFor(() => expect(result.current.problem).toBe('network_error'), patience);
  intervalMs = 0;
  await rerender();
  expect(result.current.problem).toBeUndefined();
});

test('the launcher leads to the sign-in in the main window, and can be put away and ended', async () => {
  const calls: unknown[] = [];
  main.provide('pelloc-window', {
    hide: async (name) => void calls.push(['hide', name]),
    show: async (name) => void calls.push(['show', name]),
  });
  main.provide('setting-actions', { exit: async (kind) => void calls.push(kind) });
  const screen = await renderInTheme(<LauncherSignIn />);
  await expect.element(screen.getByRole('button', { name: 'Sign in' })).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(calls).toEqual([['hide', 'pelloc-launcher']]), patience);
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(calls.at(-1)).toEqual(['show', 'pelloc-persistent']), patience);
  await screen.getByRole('button', { name: 'Quit Vesk' }).click();
  await vi.waitFor(() => expect(calls.at(-1)).toBe('quit'), patience);
});
