/*
 * Checks that the hook passes over an answer without its link, and stops listening at the first
 * that has it. A fake service counts its subscriptions, while a Subject lets the test send the
 * answers by hand.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { Observable, Subject } from 'rxjs';
import { expect, it } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { useUrlMetadata } from './use-url-metadata.ts';

const url = 'https://a.example/plan';

it('waits until the service has looked, and listens no longer than that', async () => {
  const answers = new Subject<Record<string, UrlMetadata>>();
  let listeners = 0;
  startTestProcess().provide('url-metadata', {
    metadataForUrls: () =>
      new Observable((observer) => {
        listeners += 1;
        const subscription = answers.subscribe(observer);
        return () => {
          listeners -= 1;
          subscription.unsubscribe();
        };
      }),
  });
  const { result } = await renderHook(() => useUrlMetadata(url), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={new QueryClient()}>{children}</QueryClientProvider>
    ),
  });
  // A Subject keeps nothing for those who subscribe later, so answers sent before this would be
  // lost.
  await expect.poll(() => listeners).toBe(1);
  // Has no entry for the link: were it taken as the result, the title would never become "Plan".
  answers.next({});
  answers.next({ [url]: { url, title: 'Plan', uuid: '1' } as UrlMetadata });
  await expect.poll(() => result.current.data?.title).toBe('Plan');
  // Taking the first value unsubscribes, which runs the teardown above and brings the count from 1
  // back to 0.
  await expect.poll(() => listeners).toBe(0);
});
