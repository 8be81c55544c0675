/*
 * Translates between the cloud's ring settings and the shape used here. Reading turns tagged
 * values into rings with an id and a display name and stamps them with the time; writing sends
 * just the id of the chosen ring. Neither catches errors, so a failed call reaches the caller.
 */
import { tagged } from '#runtime/logging/logger.ts';
import { capitalize } from '#runtime/text/capitalize.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import type { FeatureRing, FeatureRingSettings } from './contract.ts';

const logger = tagged('feature-rings');

/** The rings as the cloud keeps them. */
export async function fetchRingSettings(
  api: Pick<ApiClient, 'callApiV2'>,
): Promise<FeatureRingSettings> {
  const answer = await api.callApiV2('veskAsyncGetFeatureRingSettings');
  const rings = (answer.overridable_feature_rings ?? []).map(toFeatureRing);
  const chosen = answer.override_feature_ring?.optional_ring;
  // The choice is tagged twice: the outer tag must be 'ring' before the inner one names the ring.
  // Any other outer tag means no override.
  const chosenId = chosen?.['.tag'] === 'ring' ? chosen.ring?.['.tag'] : undefined;
  // Only a ring that is still on offer counts. With 'external_beta' as the one overridable ring, a
  // choice of 'external_beta' is kept, while a choice of 'lts' finds nothing and the default
  // applies.
  const override = rings.find((ring) => ring.id === chosenId);
  const settings: FeatureRingSettings = {
    default: toFeatureRing(answer.default_feature_ring_v2),
    ...(override && { override }),
    rings,
    lastFetchedMs: Date.now(),
  };
  logger.debug('Raw feature ring response:', answer);
  logger.debug('Computed feature ring settings:', settings);
  return settings;
}

/** Without a ring the user goes back to the default one. */
export async function sendRingOverride(
  api: Pick<ApiClient, 'callApiV2'>,
  ringId: string | undefined,
): Promise<void> {
  // The mask limits the update to the ring override, so the user's other global settings need not
  // be sent along.
  await api.callApiV2('veskSettingsUpdateUserSettings', {
    settings: {
      settings: {
        '.tag': 'global_settings',
        feature_ring_override: ringId
          ? { enabled: true, value: { '.tag': ringId } }
          : { enabled: false },
      },
    },
    update_mask: { paths: ['global_settings.feature_ring_override'] },
    segment: { '.tag': 'global_settings' },
  });
}

/** The cloud names rings by their tags alone: "external_beta" is "External beta" to people. */
function toFeatureRing(ring: { '.tag': string } | undefined): FeatureRing {
  const id = ring?.['.tag'] ?? '';
  const words = id.replaceAll('_', ' ');
  return { id, displayName: capitalize(words) };
}
