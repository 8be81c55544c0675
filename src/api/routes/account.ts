/*
 * Declares routes as rows for the route table: the key is the path, from which the caller's name
 * for the route follows, and the value fixes credentials, scope and types. All of them travel as
 * JSON to the default host, since no row sets `host` or `style`. Only `users/get_current_account`
 * has a reader; the other answers reach callers unchecked.
 */
import { readCurrentAccount } from '#api/readers/account.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { route, routeWithoutArgument } from '#api/route.ts';
import type { Account } from '#services/vesk-auth/contract.ts';

/**
 * `as const` keeps `auth` the literal "user"; widened to string, it wouldn't fit `RouteAuth`. Rows
 * can share the object because `route` copies its fields.
 */
const readAccount = { auth: 'user', scope: 'private:account_info.read' } as const;
const writeAccount = { auth: 'user', scope: 'private:account_info.write' } as const;
const readVesk = { auth: 'user', scope: 'vesk/private:data.read' } as const;
const writeVesk = { auth: 'user', scope: 'vesk/private:data.write' } as const;

/** The signed-in user, their team, their settings, and the sign-in itself. */
export const accountRoutes = {
  'auth/token/revoke': routeWithoutArgument({ auth: 'user' }),
  'branding/get_team_logo_url': route<Record<string, never>, { team_logo_url: string }>(
    readAccount,
  ),
  /** Tells whether the cloud can be reached, also while nobody is signed in. */
  'check/app': route<{ query: string }>({ auth: 'app' }),
  'session_management/verify_session': route<{ rtt_signature_json: string }>(writeAccount),
  'squirrel/link': route<Record<string, never>, { updater_id: string }>(readAccount),
  'user_metadata/user_metadata/get': route<
    { metadata: string[] },
    { metadata: Record<string, string> }
  >(readAccount),
  'user_metadata/user_metadata/set': route<{ metadata: Record<string, string> }>(writeAccount),
  'user_survey/get_user_attributes': routeWithoutArgument<{ user_survey_id: string }>({
    auth: 'user',
    scope: 'account_info.read',
  }),
  'users/get_current_account': routeWithoutArgument<Account>(
    { auth: 'user', scope: 'account_info.read' },
    readCurrentAccount,
  ),
  'vesk/team_audit_log': route<{ event: TeamAuditEvent; ts_utc_ms: number }>(writeVesk),
  'vesk_admin/update_vesk_team_name': route<
    { new_team_name: string; set_havlund_team_name: boolean },
    { success: boolean }
  >({ auth: 'user', scope: 'vesk/private:data.write OR protect/private:data.write' }),
  'vesk_async/get_feature_ring_settings': routeWithoutArgument<{
    /**
     * Only the outermost fields become optional in the result's type, as `Partial` doesn't reach
     * into them. What is nested here is typed as present though nothing has checked it.
     */
    default_feature_ring_v2: Tagged;
    override_feature_ring: { optional_ring?: Tagged<'ring' | 'other'> & { ring?: Tagged } };
    overridable_feature_rings: Tagged[];
  }>(readVesk),
  'vesk_settings/log': route<{ messages: string[] }>(readVesk),
  /** Takes "fr_CA" where everything else, answers included, says "fr-CA". */
  'vesk_settings/update_user_locale': route<{ locale: string }>(writeVesk),
  'vesk_settings/update_user_settings': route<{
    /**
     * The group is named three times, by the tag in here, by the start of each path in the mask
     * and by `segment`; for this route it is "global_settings" throughout.
     */
    settings: {
      settings: Tagged<'global_settings'> & {
        feature_ring_override: { enabled: boolean; value?: Tagged };
      };
    };
    /** Names the fields to write, such as "global_settings.feature_ring_override". */
    update_mask: { paths: string[] };
    segment: Tagged<'global_settings'>;
  }>(writeVesk),
};

/**
 * The fields of an event stand beside its tag: opening a stack needs `stack_name`, while the two
 * first launches consist of the tag alone.
 */
export type TeamAuditEvent =
  | (Tagged<'vesk_opened_stack_details'> & { stack_name: string })
  | Tagged<'vesk_first_launched_desktop_details' | 'vesk_first_launched_web_details'>;
