import { getOsName } from '#runtime/os-name.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';

/** Ids that the cloud joins events by. One that is broken would join what doesn't belong together. */
const idProperties = [
  'veskSessionId',
  'searchSessionId',
  'searchAttemptId',
  'veskAnswersSessionId',
  'installId',
];

const uuidForm = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

/** Names of the event's ids that are none. */
export function findInvalidIds({ properties = {} }: QepEvent): string[] {
  return idProperties.filter((name) => {
    const id = properties[name];
    return id !== undefined && id !== null && id !== '' && !uuidForm.test(String(id));
  });
}

/** Adds what every event tells of the machine. The event's own properties win. */
export function prepareEventProperties(
  properties: Readonly<Record<string, unknown>>,
  { environment, isDev }: { environment: string; isDev: boolean },
): Record<string, unknown> {
  return {
    deviceId: properties.installId,
    operatingSystem: getOsName(),
    // What developers try out must not count as use.
    environment: isDev ? 'development' : environment,
    ...properties,
  };
}
