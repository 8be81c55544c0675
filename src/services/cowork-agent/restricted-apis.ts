/*
 * Reads and updates the restricted APIs of a session, kept per provider. Both updates go through
 * one function, which gives plain provider names the tagged form that the call needs.
 */
import { getp } from '#mesh/services.ts';
import type { ApiProvider, CoworkAgentService } from './contract.ts';

type RestrictedApiMethods = Pick<
  CoworkAgentService,
  'getRestrictedApis' | 'updateRestrictedApis' | 'updateRestrictedApisForProviders'
>;

/** What the agent of a session may call. */
export const restrictedApis: RestrictedApiMethods = {
  async getRestrictedApis(sessionId, provider) {
    const { providers } = await getp('hvk-api').callApiV2('codingAgentGetRestrictedApis', {
      session_id: sessionId,
    });
    const entry = providers?.find((it) => it.provider?.['.tag'] === `api_provider_${provider}`);
    // A provider without an entry reads as an empty list, not as a failure.
    return entry?.restricted_apis ?? [];
  },
  updateRestrictedApis: (sessionId, provider, apis) => update(sessionId, [{ provider, apis }]),
  updateRestrictedApisForProviders: update,
};

async function update(
  ...[sessionId, providers]: Parameters<CoworkAgentService['updateRestrictedApisForProviders']>
): Promise<void> {
  // Without providers nothing is sent.
  if (providers.length === 0) return;
  await getp('hvk-api').callApiV2('codingAgentUpdateRestrictedApis', {
    session_id: sessionId,
    providers: providers.map(({ provider, apis }) => ({
      provider: toTag(provider),
      restricted_apis: apis,
    })),
  });
}

function toTag(provider: ApiProvider) {
  // A name such as 'x' becomes { '.tag': 'api_provider_x' }, as getRestrictedApis compares it; an
  // object goes out as it is.
  return typeof provider === 'string' ? { '.tag': `api_provider_${provider}` } : provider;
}
