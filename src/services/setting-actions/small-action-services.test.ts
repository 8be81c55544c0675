/*
 * Starts four small services in one test process and checks what each does with its surroundings.
 * A test process provides the account stream and a mocked cloud call that the services depend on.
 * Both are shared by all tests here, so an account set in one test is still signed in when the
 * next begins.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startAuditLoggingService } from '#services/audit-logging/start-audit-logging-service.ts';
import { startKeymapActionsService } from '#services/keymap-actions/start-keymap-actions-service.ts';
import { startKqzBridgeService } from '#services/kqz-bridge/start-kqz-bridge-service.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { startSettingActionsService } from './start-setting-actions-service.ts';

/**
 * Begins signed out; a `BehaviorSubject` hands its present value to whoever subscribes later.
 */
const account = new BehaviorSubject<Account | undefined>(undefined);
const callApiV2 = vi.fn(async () => undefined as never);
const cloudSide = startTestProcess();
cloudSide.provide('vesk-auth', {
  listenForAccount: () => account,
  getCurrentAccount: async () => account.value,
});
cloudSide.provide('hvk-api', { callApiV2 });

test('links to connectors name whoever is signed in now', async () => {
  const actions = { manualCheckForUpdates: vi.fn(async () => {}), exit: vi.fn(async () => {}) };
  await startService('setting-actions', () => startSettingActionsService(actions), 'nonFatal');
  const service = getp('setting-actions');

  // Nobody is signed in yet, so the id is empty and the link ends right after `hvkid=`.
  expect(await service.getConnectorsUrl()).toMatch(/\?hvkid=$/);
  account.next({ account_id: 'hvkid:A/1' });
  // The new account reaches the service through a stream, perhaps not at once, hence the polling.
  // In the id `hvkid:A/1` the colon becomes `%3A` and the slash `%2F`.
  await vi.waitFor(
    async () => expect(await service.getVeskConnectorsUrl()).toMatch(/\?hvkid=hvkid%3AA%2F1$/),
    10_000,
  );
  await service.exit('logout', 'user--avatar_button');
  expect(actions.exit).toHaveBeenCalledWith('logout', 'user--avatar_button');
});

test('only accounts of a team send audit events', async () => {
  await startService('audit-logging', startAuditLoggingService, 'logOnly');
  const audit = getp('audit-logging');

  // The account without a team comes first: had it sent an event, the comparison of the whole list
  // of calls below would find two entries instead of one.
  account.next({ account_id: 'single' });
  await audit.auditFirstLoginDesktop(1);
  account.next({ account_id: 'member', team: { id: 'team' } });
  await audit.auditLogUserOpenedStack('Launch', 2);

  await vi.waitFor(() => expect(callApiV2).toHaveBeenCalled(), 20_000);
  const event = { '.tag': 'vesk_opened_stack_details', stack_name: 'Launch' };
  expect(callApiV2.mock.calls).toEqual([['veskTeamAuditLog', { event, ts_utc_ms: 2 }, 'user']]);
});

test('keys do what the application offers, and nothing otherwise', async () => {
  const copy = vi.fn(async () => {});
  await startService('keymap-actions', () => startKeymapActionsService({ copy }), 'nonFatal');
  const keymap = getp('keymap-actions');

  await keymap.copy();
  // Only `copy` was handed over, so this must resolve without doing anything rather than reject.
  await keymap.paste();
  expect(copy).toHaveBeenCalledOnce();
  expect(await keymap.overrideDefaultBehavior()).toBe(false);
});

test('without a side panel its commands fail, and notices go nowhere', async () => {
  await startService('kqz-bridge', startKqzBridgeService, 'nonFatal');
  const bridge = getp('kqz-bridge');

  expect(await bridge.isSupportedEnv()).toBe(false);
  await bridge.notifyLogin();
  await expect(bridge.closeSidebar()).rejects.toThrow(
    'KQZ Bridge is not available in this environment. Called method: closeSidebar',
  );
});
