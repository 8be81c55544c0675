/*
 * Runs the service on an in-memory store against a mocked cloud and follows the whole stream of
 * answers that a window hears. The cloud fails first, then forbids public links, then allows them
 * again, and the listener must hear only the changes. The number of cloud calls shows which
 * refreshes were skipped.
 */
import { firstValueFrom, NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startStackAdminSettingsService } from './start-stack-admin-settings-service.ts';

test('public links are allowed until the cloud says no, and it is asked once a day', async () => {
  using window = startTestProcess();
  const callApiV2 = vi.fn().mockRejectedValueOnce(new Error('offline'));
  window.provide('hvk-api', { callApiV2 });
  window.provide('logout', { registerService: () => NEVER });
  const records = (await openKvStorage(':memory:'))('stack-admin-service');
  const start = () => startStackAdminSettingsService(records, getp('hvk-api'));
  await startService('stack-admin-settings', start, 'nonFatal');
  const service = window.getp('stack-admin-settings');
  const told: boolean[] = [];
  const following = window
    .get('stack-admin-settings')
    .isPublicSharingAllowed(true)
    .subscribe((isAllowed) => void told.push(isAllowed));
  const hears = (...values: boolean[]) =>
    vi.waitFor(() => expect(told).toEqual(values), { timeout: 30_000 });
  await hears(true);
  await vi.waitFor(() => expect(callApiV2).toHaveBeenCalledOnce(), { timeout: 30_000 });

  callApiV2.mockResolvedValue({ status: false });
  await service.startUpdateStackAdminSettings();
  await hears(true, false);
  // The answer just stored is still fresh, so starting the job again makes no call.
  await service.startUpdateStackAdminSettings();
  callApiV2.mockResolvedValue({ status: true });
  await service.refreshPublicSharingStatus();
  await hears(true, false, true);
  // The failed one by the listener, the first run of the job, and the direct refresh.
  expect(callApiV2).toHaveBeenCalledTimes(3);
  await service.cancelUpdateStackAdminSettings();
  following.unsubscribe();

  // Nobody waits for what a new listener has asked again.
  vi.spyOn(records, 'set').mockRejectedValueOnce(new Error('The disk is full'));
  // This refresh gets its answer, but storing it fails: the listener must still get the stored
  // value.
  const isAllowed = window.get('stack-admin-settings').isPublicSharingAllowed(true);
  expect(await firstValueFrom(isAllowed)).toBe(true);
  await vi.waitFor(() => expect(records.set).toHaveBeenCalled(), { timeout: 30_000 });
});
