import { signIn } from '#cloud/sign-in.ts';
import { runtime } from '#mesh/services.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import type { FeatureName } from '#runtime/flags/registry.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { createApiService } from '#services/hvk-api/api-service.ts';
import { LeftWork } from '#services/logout/left-work.ts';
import { createStorage, startAuth } from '#services/vesk-auth/testing/start-auth.ts';
import { startConversationService } from '../start-conversation-service.ts';

/**
 * Runs the service in this process with everything that it takes to reach a cloud, as a user who is
 * signed in. One at a time.
 *
 * @param database path of the file that keeps the chats.
 * @param flags values of feature flags.
 */
export async function startWithCloud(
  cloud: { origin: string },
  database: string,
  flags: Partial<Record<FeatureName, string>> = {},
) {
  setCloudOrigin(cloud.origin);
  const auth = await startAuth(cloud, {
    storage: await createStorage({ ...(await signIn(cloud)) }),
  });
  auth.main.provide('experimentation', {
    getCachedOrFetchFeatureValue: async (name) => flags[name],
    getServerSideFeatureOverrides: async () => [],
    getServerSideAttributeOverrides: async () => [],
  });
  createApiService(`${cloud.origin}/web-grpc/2/`);
  const openNamespace = await openKvStorage(database);
  const leftWork = new LeftWork({
    namespaceOf: () => openNamespace('left'),
    getOwner: async () => 'maya',
  });
  const start = () => startConversationService(openNamespace('conversation'), leftWork);
  await startService('conversation', start, 'nonFatal');
  return {
    conversations: auth.main.getp('conversation'),
    /** The service as another process sees it. */
    window: auth.main,
    [Symbol.dispose]() {
      for (const name of ['conversation', 'hvk-api']) runtime.discoveryInstance.remove(name);
      auth[Symbol.dispose]();
    },
  };
}
