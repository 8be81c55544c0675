import { once } from 'node:events';
import { createServer } from 'node:http';
import { json } from 'node:stream/consumers';
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Account } from '#services/vesk-auth/contract.ts';

const timeout = 10_000;

test('reports name the installation and the user, and leave out what is no fault', async () => {
  const reports: unknown[] = [];
  await using server = createServer(async (request, response) => {
    reports.push(await json(request));
    response.end();
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const address = server.address();
  const port = typeof address === 'object' ? address?.port : undefined;
  // Read when the settings of the build are loaded.
  vi.stubEnv('VESK_CRASH_REPORT_ENDPOINT', `http://127.0.0.1:${port}/`);
  const { startMainCrashReporting } = await import('./start-main-crash-reporting.ts');

  using worker = startTestProcess();
  const account$ = new BehaviorSubject<Account | undefined>({
    account_id: 'a',
    uid: '7',
    team: { id: 't' },
  });
  worker.provide('vesk-auth', {
    getInstallId: async () => 'install',
    getSessionId: async () => 'session',
    listenForAccount: () => account$,
  });
  startMainCrashReporting();
  const report = async () => {
    crashReporterClient.captureException(new Error('Could not connect to the server'));
    crashReporterClient.captureException(new Error('broken'));
    const count = reports.length + 1;
    await vi.waitFor(() => expect(reports).toHaveLength(count), { timeout });
    return reports.at(-1);
  };
  const installation = { vesk_app: 'pelloc', installId: 'install', sessionId: 'session' };
  await expect.poll(report, { timeout }).toMatchObject({
    error: { message: 'broken' },
    user: { id: '7', hvkid: 'a', teamId: 't' },
    tags: { ...installation, teamId: 't' },
  });

  account$.next(undefined);
  await expect.poll(report, { timeout }).toMatchObject({ tags: { ...installation, teamId: '' } });
  expect(reports.at(-1)).not.toHaveProperty('user');
  expect(JSON.stringify(reports)).not.toContain('Could not connect');
  vi.unstubAllEnvs();
});
