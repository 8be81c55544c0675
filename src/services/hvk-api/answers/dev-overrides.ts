import { create, fromJson } from '@bufbuild/protobuf';
import { type Value, ValueSchema } from '@bufbuild/protobuf/wkt';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { type DevRequestOverrides, DevRequestOverridesSchema } from '#schemas/conversation.ts';
import { getStagingAccessToken } from '../staging-token.ts';

const log = tagged('hvk-api');
/** Milliseconds. A service that is missing may not hold up the user's question. */
const timeLimitMs = 10_000;
const stagingOption = 'stage_env_connection_option';

/**
 * What a developer has switched by hand and the assistant's servers have to know as well. Hardly
 * anybody has such a thing, and a question never fails for it.
 */
export async function collectDevOverrides(): Promise<DevRequestOverrides | undefined> {
  try {
    const experimentation = getp('experimentation');
    const [features, attributes, token] = await withTimeLimit(
      Promise.all([
        experimentation.getServerSideFeatureOverrides(),
        experimentation.getServerSideAttributeOverrides().catch((error: unknown) => {
          log.debug('Failed to get server-side attribute overrides', error);
          return [];
        }),
        getStagingAccessToken().catch(() => undefined),
      ]),
      timeLimitMs,
    );
    if (features.length === 0 && attributes.length === 0 && !token) return undefined;
    return create(DevRequestOverridesSchema, {
      growthbookOverrides: features.map(({ featureName, value }) => ({
        featureName,
        value: toValue(value),
      })),
      growthbookAttributeOverrides: attributes.map(({ attributeName, value }) => ({
        attributeName,
        value: toValue(value),
      })),
      devboxOverrides: token
        ? [
            { type: stagingOption, key: 'auth_token', value: token },
            { type: stagingOption, key: 'api_env', value: 'stage' },
          ]
        : [],
    });
  } catch (error) {
    log.debug('Failed to get server-side dev overrides', error);
    return undefined;
  }
}

function toValue(value: unknown): Value | undefined {
  return value === undefined ? undefined : fromJson(ValueSchema, JSON.parse(JSON.stringify(value)));
}
