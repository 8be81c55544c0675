import { MemoryRouter, Route, Routes } from 'react-router';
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

test('newcomers begin on their page; after a late answer the start page stays', async () => {
  findFirstPage.mockResolvedValueOnce('/welcome');
  const inTime = await renderInTheme(<Window />);
  await expect.element(page.getByText('Welcome')).toBeVisible();
  await inTime.unmount();

  limits.firstPageTimeLimitMs = 10;
  const late = Promise.withResolvers<string>();
  findFirstPage.mockReturnValueOnce(late.promise);
  await renderInTheme(<Window />);
  await expect.element(page.getByText('Start')).toBeVisible();
  late.resolve('/welcome');
  await new Promise((resolve) => setTimeout(resolve));
  await expect.element(page.getByText('Start')).toBeVisible();
});

const Window = () => (
  <MemoryRouter>
    <Pages />
  </MemoryRouter>
);

function Pages() {
  if (!useFirstPage()) return null;
  return (
    <Routes>
      <Route path="/" element="Start" />
      <Route path="/welcome" element="Welcome" />
    </Routes>
  );
}
