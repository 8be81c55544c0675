import type { CloudPart } from '../cloud-part.ts';

/** The signed-in user and their team. */
export const accounts: CloudPart = {
  routes: {
    usersGetCurrentAccount: (_, { user, team }) => ({
      account_id: user.accountId,
      uid: user.uid,
      email: user.email,
      name: {
        display_name: `${user.givenName} ${user.surname}`,
        given_name: user.givenName,
        surname: user.surname,
        familiar_name: user.givenName,
        abbreviated_name: `${user.givenName.charAt(0)}${user.surname.charAt(0)}`,
      },
      locale: user.locale,
      country: user.country,
      team: { id: team.id, public_id: team.publicId, name: team.name },
    }),
  },
};
