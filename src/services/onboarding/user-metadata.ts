import { getp } from '#mesh/services.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { tagged } from '#runtime/logging/logger.ts';

const logger = tagged('service-onboarding');
const api = getp('hvk-api');

/** The text under a key; undefined when there is none. Fails when the cloud can't be asked. */
export async function readMetadata(key: string): Promise<string | undefined> {
  const { metadata } = await api.callApiV2('userMetadataUserMetadataGet', { metadata: [key] });
  return metadata?.[key];
}

/** Reads keys that several parts of the interface ask for at once. */
export const readMetadataOnce = dedupeConcurrentCalls(readMetadata);

export async function writeMetadata(key: string, text: string): Promise<void> {
  await api.callApiV2('userMetadataUserMetadataSet', { metadata: { [key]: text } });
}

/** Writes a value. Never fails: the user goes on, and the state is written another time. */
export async function writeJsonMetadata(key: string, value: unknown): Promise<void> {
  try {
    await writeMetadata(key, JSON.stringify(value));
  } catch (error) {
    logger.errorRemoteNoPii(`Failed to set ${key}`, error);
  }
}
