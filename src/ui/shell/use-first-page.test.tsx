import { useState } from 'react';
import { createMemoryRouter, Outlet } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { SignInState } from '#services/vesk-auth/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useFirstPage } from './use-first-page.ts';

const { findFirstPage, limits } = vi.hoisted(() => ({
  findFirstPage: vi.fn(),
  limits: { firstPageTimeLimitMs: 600_000 },
}));
vi.mock('./feature.ts', () => ({
  features: [
    {
      routes: [{ path: '/welcome', standsAlone: true }],
      firstPage: { isSettled: () => false, load: async () => ({ findFirstPage }) },
    },
  ],
}));
vi.mock('#runtime/build-settings.ts', async (original) => {
  const { buildSettings } = await original<typeof import('#runtime/build-settings.ts')>();
  return { buildSettings: Object.assign(limits, { ...buildSettings, ...limits }) };
});

const account = { account_id: 'zoe' };
const signedIn: SignInState = { status: 'complete', isSignedIn: true, account };
const state$ = new BehaviorSubject(signedIn);
startTestProcess().provide('vesk-auth', { listenForSignIn: () => state$ });

const seen: string[] = [];
const loadWelcome = vi.fn(async () => {
  await untilDrawn();
  return { Component: Welcome };
});

test('newcomers see no page before theirs; after a late answer the start page stays', async () => {
  findFirstPage.mockResolvedValueOnce('/welcome');
  const inTime = await renderInTheme(<Window />);
  await expect.element(page.getByText('Welcome')).toBeVisible();
  expect(seen).toEqual(['Welcome']);
  await inTime.unmount();

  limits.firstPageTimeLimitMs = 10;
  const late = Promise.withResolvers<string>();
  findFirstPage.mockReturnValueOnce(late.promise);
  await renderInTheme(<Window />);
  await expect.element(page.getByText('Start')).toBeVisible();
  late.resolve('/welcome');
  await untilDrawn();
  expect(loadWelcome).toHaveBeenCalledOnce();
  await expect.element(page.getByText('Start')).toBeVisible();
});

function Window() {
  const [router] = useState(() =>
    createMemoryRouter([
      {
        Component: Pages,
        children: [
          { path: '/', Component: Start },
          { path: '/welcome', lazy: loadWelcome },
        ],
      },
    ]),
  );
  return <RouterProvider router={router} />;
}

const Pages = () => useFirstPage() && <Outlet />;
const Start = () => see('Start');
const Welcome = () => see('Welcome');

/** The window draws what it has until the code is there. */
async function untilDrawn() {
  for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
}

function see(text: string) {
  if (seen.at(-1) !== text) seen.push(text);
  return text;
}
