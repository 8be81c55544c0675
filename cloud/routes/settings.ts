/*
 * Handles the routes through which a signed-in user changes personal settings and reads them back.
 * The locale goes to the account, the feature ring through helpers of its own, and free metadata
 * into store records kept by account. Reading metadata joins what follows from the sample user
 * with what was stored.
 */
import type { Tagged } from '#api/records/tagged.ts';
import { checkArgument } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import {
  defaultFeatureRing,
  featureRings,
  readFeatureRing,
  setFeatureRing,
} from '../feature-rings.ts';
import type { CloudUser } from '../sample-team.ts';

/** What the cloud remembers for each user: language, feature ring, and whatever clients tell it. */
export const settings: CloudPart = {
  routes: {
    veskSettingsUpdateUserLocale: ({ locale }, { user, accounts }) => {
      checkArgument(isLocale(locale), 'locale must be a language tag, such as "fr_CA"');
      // Accounts keep tags with hyphens only: "en_GB" becomes "en-GB". Upper and lower case stay
      // as sent.
      accounts.change(user.accountId, { locale: locale.replaceAll('_', '-') });
      return {};
    },

    veskSettingsUpdateUserSettings: ({ settings, update_mask }, { store, user }) => {
      // Only what the mask names is changed. Without a mask the call succeeds and changes nothing.
      for (const path of update_mask?.paths ?? []) {
        checkArgument(path === 'global_settings.feature_ring_override', `${path} can't be set`);
        const { enabled, value } = settings?.settings?.feature_ring_override ?? {};
        // A ring sent along with enabled false is ignored, and the override is dropped.
        setFeatureRing(store, user.accountId, enabled ? value?.['.tag'] : undefined);
      }
      return {};
    },

    veskAsyncGetFeatureRingSettings: (_, { store, user }) => {
      const ring = readFeatureRing(store, user.accountId);
      return {
        default_feature_ring_v2: { '.tag': defaultFeatureRing },
        override_feature_ring: {
          optional_ring: ring ? { '.tag': 'ring', ring: { '.tag': ring } } : { '.tag': 'other' },
        },
        overridable_feature_rings: featureRings.map((id): Tagged => ({ '.tag': id })),
      };
    },

    /** Answers only what was set, and what was true of the sample users before. */
    userMetadataUserMetadataGet: ({ metadata: keys }, { store, user }) => {
      checkArgument(Array.isArray(keys), 'metadata must be a list of keys');
      const records = store.records<string>('user-metadata', user.accountId);
      // A key without a record yields an empty list, which flatMap removes, so unset keys don't
      // appear in the answer.
      const found = keys.flatMap((key) => records.get(String(key)) ?? []);
      const known = Object.entries(metadataOf(user)).filter(([key]) => keys.includes(key));
      const own = found.map(({ id, value }): [string, string] => [id, value]);
      // Stored values come last and so win: a key that is 'true' for the sample user and 'false'
      // in the store is answered as 'false'.
      return { metadata: Object.fromEntries([...known, ...own]) };
    },

    userMetadataUserMetadataSet: ({ metadata }, { store, user }) => {
      const entries = Object.entries(metadata ?? {});
      // Checked as a whole before anything is written, so one wrong value leaves the earlier
      // metadata untouched.
      checkArgument(
        entries.every(([, value]) => typeof value === 'string'),
        'The values of metadata must be texts',
      );
      const records = store.records<string>('user-metadata', user.accountId);
      store.transaction(() => {
        for (const [key, value] of entries) records.put(key, value);
      });
      return {};
    },
  },
};

/** Of those who have been there for long: no tour lies over the page whenever one of them signs in. */
function metadataOf({ firstSignIn }: CloudUser): Record<string, string> {
  if (!firstSignIn) return {};
  // A day without a time is read as midnight in UTC, whatever the local time zone: "1970-01-02"
  // would give "86400000".
  const time = String(Date.parse(firstSignIn));
  return {
    VESK_WEB_FIRST_LOGIN_UTC_MS: time,
    VESK_DESKTOP_FIRST_LOGIN_UTC_MS: time,
    VESK_ONBOARDING_SMART_CHIPS_TOUR_COMPLETED: 'true',
    // What isn't named here counts as done.
    VESK_ONBOARDING_STACKS_ITEMS: JSON.stringify(JSON.stringify({ stackShareInfo: 0 })),
  };
}

/**
 * Accepts "fr", "fr_CA" and "zh-Hant-TW", but not "FR" or "../en". The check for text comes first
 * because clients can send any type.
 */
function isLocale(text: unknown): text is string {
  return typeof text === 'string' && /^[a-z]{2,3}([-_][A-Za-z\d]+)*$/.test(text);
}
