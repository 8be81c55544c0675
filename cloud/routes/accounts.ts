/*
 * Describes the signed-in user and their team from the request context, and lets admins rename the
 * team. It also stores what clients report: audit events are appended to a list for the team,
 * while a device signature replaces the user's last one.
 */
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import { fullNameOf } from '../sample-team.ts';

/** The signed-in user and their team. */
export const accounts: CloudPart = {
  routes: {
    /** Tells only that the cloud can be reached. */
    checkApp: () => ({}),

    // The abbreviated name joins two first characters: M and L give "ML". `btoa` throws on
    // characters above U+00FF, so the ids must keep below that.
    usersGetCurrentAccount: (_, { user, team }) => ({
      account_id: user.accountId,
      public_account_id: btoa(user.accountId),
      uid: user.uid,
      email: user.email,
      name: {
        display_name: fullNameOf(user),
        given_name: user.givenName,
        surname: user.surname,
        familiar_name: user.givenName,
        abbreviated_name: user.givenName.charAt(0) + user.surname.charAt(0),
      },
      locale: user.locale,
      country: user.country,
      // All of the team share one folder, in which paths begin.
      home_path: '',
      root_info: { '.tag': 'team', root_namespace_id: '1', home_namespace_id: '1' },
      team: {
        id: team.id,
        public_id: btoa(team.id),
        name: team.name,
        team_user_permissions: { is_admin: user.isTeamAdmin },
      },
    }),

    // A blank name or a user who isn't an admin gets `success: false`, an ordinary answer.
    // Trimming comes first, so "  " counts as blank and " Harbour " is stored as "Harbour".
    veskAdminUpdateVeskTeamName: ({ new_team_name }, { user, accounts }) => {
      checkArgument(typeof new_team_name === 'string', 'new_team_name must be a text');
      const name = new_team_name.trim();
      if (!name || !user.isTeamAdmin) return { success: false };
      accounts.renameTeam(name);
      return { success: true };
    },

    brandingGetTeamLogoUrl: (_, { origin }) => ({ team_logo_url: `${origin}/branding/logo.svg` }),

    veskTeamAuditLog: ({ event, ts_utc_ms }, { store, team, user }) => {
      // The optional chaining lets a missing event fail this check instead of throwing a
      // TypeError.
      checkArgument(typeof event?.['.tag'] === 'string', 'event must be tagged');
      // The account comes from the session and not from the body, so clients can't name somebody
      // else.
      const entry = { event, ts_utc_ms, account_id: user.accountId };
      store.records('audit-event', team.id).append([entry]);
      return {};
    },

    /** How far away the user's device seems to be, by which a stolen token could be noticed. */
    sessionManagementVerifySession: ({ rtt_signature_json }, { store, user }) => {
      // Parsed before anything is stored, so a malformed text leaves the last signature in place.
      const signature = parseSignature(rtt_signature_json);
      store.records('device-signature', user.accountId).put('last', signature);
      return {};
    },
  },

  pages: {
    '/branding/logo.svg': () =>
      new Response(teamLogo, { headers: { 'content-type': 'image/svg+xml' } }),
  },
};

/**
 * A missing argument becomes the text "undefined", which isn't JSON and is refused as well.
 */
function parseSignature(text: unknown): unknown {
  try {
    return JSON.parse(String(text));
  } catch {
    throw new CloudError('bad_request', 400, { reason: 'rtt_signature_json must be JSON' });
  }
}

/** Water below a bright sun. */
const teamLogo = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">
  <rect width="64" height="64" rx="14" fill="#0f3d4a"/>
  <circle cx="32" cy="26" r="11" fill="#ffc857"/>
  <path d="M8 42q8-7 16 0t16 0t16 0v8q-8 7-16 0t-16 0t-16 0z" fill="#3bb3c3"/>
</svg>`;
