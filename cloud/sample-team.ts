/** Someone of the team who can sign in. */
export interface CloudUser {
  accountId: string;
  /** A decimal number. */
  uid: string;
  givenName: string;
  surname: string;
  email: string;
  jobTitle: string;
  /** "fr-CA", never "fr_CA". */
  locale: string;
  /** Two letters, as in ISO 3166. */
  country: string;
  isTeamAdmin: boolean;
}

export function fullNameOf({ givenName, surname }: CloudUser): string {
  return `${givenName} ${surname}`;
}

export interface CloudTeam {
  id: string;
  name: string;
}

export const sampleTeam: CloudTeam = {
  id: 'team-brightwater',
  name: 'Brightwater',
};

/**
 * Those of the sample company whom the sign-in page offers: one for every language that the
 * application speaks. The workspace has many more people.
 */
export const sampleUsers: readonly CloudUser[] = [
  {
    accountId: 'account-maya-lindqvist',
    uid: '4100001',
    givenName: 'Maya',
    surname: 'Lindqvist',
    email: 'maya.lindqvist@brightwater.example',
    jobTitle: 'Head of Product',
    locale: 'en',
    country: 'US',
    isTeamAdmin: true,
  },
  {
    accountId: 'account-oliver-ashworth',
    uid: '4100002',
    givenName: 'Oliver',
    surname: 'Ashworth',
    email: 'oliver.ashworth@brightwater.example',
    jobTitle: 'Finance Lead',
    locale: 'en-GB',
    country: 'GB',
    isTeamAdmin: false,
  },
  {
    accountId: 'account-elise-gagnon',
    uid: '4100003',
    givenName: 'Élise',
    surname: 'Gagnon',
    email: 'elise.gagnon@brightwater.example',
    jobTitle: 'Customer Success Manager',
    locale: 'fr-CA',
    country: 'CA',
    isTeamAdmin: false,
  },
  {
    accountId: 'account-haruka-ishida',
    uid: '4100004',
    givenName: 'Haruka',
    surname: 'Ishida',
    email: 'haruka.ishida@brightwater.example',
    jobTitle: 'Product Designer',
    locale: 'ja',
    country: 'JP',
    isTeamAdmin: false,
  },
];
