import { provide } from '#mesh/services.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import type { UserMetadataService } from './contract.ts';

const log = tagged('service-user-metadata');

/** Offers what the cloud keeps for the user. */
export function startUserMetadataService(
  api: Pick<ApiClient, 'callApiV2'>,
): Readonly<UserMetadataService> {
  return provide(
    'user-metadata',
    {
      async getUserMetadata(keys) {
        try {
          const answer = await api.callApiV2('userMetadataUserMetadataGet', { metadata: keys });
          return answer.metadata ?? {};
        } catch (error) {
          report(error, 'Failed to get user metadata', 'keys', keys);
          throw error;
        }
      },
      async setUserMetadata(metadata) {
        try {
          await api.callApiV2('userMetadataUserMetadataSet', { metadata });
        } catch (error) {
          // Without the values: they hold titles and addresses of what the user works on.
          report(error, 'Failed to set user metadata', 'metadata', Object.keys(metadata));
          throw error;
        }
      },
    },
    { dependencies: ['hvk-api'] },
  );
}

function report(error: unknown, message: string, name: string, keys: readonly string[]): void {
  log.errorRemoteNoPii(message, error);
  if (!hasCrashReporterClient()) return;
  crashReporterClient.captureException(ensureErrorObject(error), {
    tags: { errorMessage: message, [name]: keys.join(', ') },
    extra: { message, [name]: keys },
  });
}
