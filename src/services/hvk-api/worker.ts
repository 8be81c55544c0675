import { startService } from '#runtime/service-starter.ts';
import { createApiService } from './api-service.ts';

/** Main function of the worker that calls the cloud. */
export default async function startApiWorker(): Promise<void> {
  await startService('hvk-api', async () => createApiService(), 'fatal');
}
