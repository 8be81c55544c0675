import type { CloudOptions } from '#cloud/run-cloud.ts';
import { signIn } from '#cloud/sign-in.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { runtime } from '#mesh/services.ts';
import { type AuthRun, createStorage, startAuth } from '#services/vesk-auth/testing/start-auth.ts';
import { createApiService } from '../api-service.ts';
import type { ApiClient } from '../contract.ts';

export { takeTelemetry } from '#services/vesk-auth/testing/start-auth.ts';

export const email = 'maya.lindqvist@brightwater.example';

export interface ApiRun extends AsyncDisposable, Pick<AuthRun, 'main' | 'logouts'> {
  cloud: Cloud;
  /** The service as another process calls it. */
  api: ApiClient;
  auth: AuthRun['auth'];
}

/** Runs the service in the test's process, with a cloud and a user who is signed in. One at a time. */
export async function startApi(options: CloudOptions = {}): Promise<ApiRun> {
  const cloud = await startCloud(options);
  const storage = await createStorage({ ...(await signIn(cloud, email)) });
  const run = await startAuth(cloud, { storage });
  createApiService(`${cloud.origin}/web-grpc/2/`);
  const { main, auth, logouts } = run;
  return {
    cloud,
    main,
    auth,
    logouts,
    api: main.getp('hvk-api'),
    async [Symbol.asyncDispose]() {
      runtime.discoveryInstance.remove('hvk-api');
      run[Symbol.dispose]();
      await cloud.close();
    },
  };
}
