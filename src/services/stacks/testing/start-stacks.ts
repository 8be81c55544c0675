import { Subject } from 'rxjs';
import type { RouteArgument, RouteName, RouteResult } from '#api/route-table.ts';
import { connectAs } from '#cloud/sign-in.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { type PromiseHandle, runtime } from '#mesh/services.ts';
import { buildSettings, setCloudOrigin } from '#runtime/build-settings.ts';
import { startService } from '#runtime/service-starter.ts';
import { sleep } from '#runtime/sleep.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess, type TestProcess } from '#runtime/test-process.ts';
import { neverSettles } from '#runtime/time-limit.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import { LeftWork } from '#services/logout/left-work.ts';
import type { StackItemsChange, StackMutationEvent, StacksService } from '../contract.ts';
import { type StacksServiceOptions, startStacksService } from '../start-stacks-service.ts';

export const email = 'maya.lindqvist@brightwater.example';

export type CallCloud = <Name extends RouteName>(
  name: Name,
  argument?: RouteArgument<Name>,
) => Promise<RouteResult<Name>>;

export interface StacksRun extends AsyncDisposable {
  cloud: Cloud;
  /** A window, as another process. */
  window: TestProcess;
  stacks: PromiseHandle<StacksService>;
  /** What the service told the window. */
  events: StackMutationEvent[];
  items: StackItemsChange[];
  /** What the service asked of the cloud. */
  calls: (readonly [name: string, argument: unknown])[];
  /** What the user does elsewhere. */
  elsewhere: CallCloud;
  signOut(reason?: LogoutReason): void;
  leftWork: LeftWork;
  /** What the user has written in vain. */
  refusedTexts: string[];
}

export interface StacksRunOptions {
  cloud?: Cloud;
  /** What an earlier run has left. */
  records?: KvNamespace;
  edits?: KvNamespace;
  /** Stands between the service and the cloud. */
  intercept?: <Result>(
    call: () => Promise<Result>,
    name: RouteName,
    argument: unknown,
  ) => Promise<Result>;
}

/** The service in the test's process, with a cloud and a user who is signed in. One at a time. */
export async function startStacks(options: StacksRunOptions = {}): Promise<StacksRun> {
  const { intercept = (call) => call() } = options;
  const cloud = options.cloud ?? (await startCloud());
  setCloudOrigin(cloud.origin);
  Object.assign(buildSettings, {
    stacksSyncDelayMs: 20,
    stacksNoticeQuietMs: 10,
    stackRequestGapMs: 1,
    stacksSyncRetryMs: 5,
  });
  const callCloud = await callAs(cloud, email);
  const window = startTestProcess();
  const signOuts$ = new Subject<LogoutReason>();
  window.provide('logout', { registerService: () => signOuts$, completeService: () => {} });
  const calls: StacksRun['calls'] = [];
  const underWay = new Set<Promise<unknown>>();
  let isOver = false;
  // Not through the mesh: what an ended run still wants would reach the cloud by the next one.
  const api: StacksServiceOptions['api'] = {
    async callApiV2(name, argument) {
      if (isOver) return neverSettles;
      calls.push([name, argument]);
      const call = intercept(() => callCloud(name, argument), name, argument);
      underWay.add(call);
      try {
        return await call;
      } finally {
        underWay.delete(call);
        if (isOver) await neverSettles;
      }
    },
  };
  window.provide('hvk-api', api);
  const records = options.records ?? (await createRecords());
  const left = await openKvStorage(':memory:');
  const leftWork = new LeftWork({ namespaceOf: left, getOwner: async () => 'maya' });
  const refusedTexts: string[] = [];
  const stacksOptions = {
    records,
    edits: options.edits ?? (await createRecords()),
    api,
    getAccount: async () => ({ account_id: 'maya', email, name: { display_name: 'Maya' } }),
    followsMigrations: async () => false,
    leftWork,
    keepRefusedText: async (text: string) => void (text && refusedTexts.push(text)),
    keepUnsentTexts: async () => {},
    followIds: async () => {},
  };
  await startService('stacks', () => startStacksService(stacksOptions), 'nonFatal');
  const events: StackMutationEvent[] = [];
  const items: StackItemsChange[] = [];
  const { stackMutationEvents, stackItemsObservable } = window.get('stacks');
  const following = stackMutationEvents().subscribe((event) => void events.push(event));
  following.add(stackItemsObservable().subscribe((change) => void items.push(change)));
  return {
    cloud,
    window,
    calls,
    events,
    items,
    stacks: window.getp('stacks'),
    elsewhere: await callAs(cloud, email),
    signOut: (reason = 'user--avatar_button') => signOuts$.next(reason),
    leftWork,
    refusedTexts,
    async [Symbol.asyncDispose]() {
      following.unsubscribe();
      isOver = true;
      signOuts$.next('auto--end');
      runtime.discoveryInstance.remove('stacks');
      window.stop();
      // The next run can't know of a stack that the cloud makes only then. Some calls never end.
      if (options.cloud) await Promise.race([Promise.allSettled(underWay), sleep(1000)]);
      else await cloud.close();
    },
  };
}

/** The cloud as one of the sample users has it, who may be somebody else. */
export async function callAs(cloud: Cloud, user: string): Promise<CallCloud> {
  const client = await connectAs(cloud, user);
  return async (name, argument) => (await client.callRoute(name, argument)).result;
}

export async function createRecords(): Promise<KvNamespace> {
  return (await openKvStorage(':memory:'))('stacks');
}
