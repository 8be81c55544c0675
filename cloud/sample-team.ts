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
  /** A day. Whoever has none signs in for the first time, and has connected nothing yet. */
  firstSignIn?: string;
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

/** One for every language that the application speaks. The sample projects are theirs. */
export const projectOwners: readonly CloudUser[] = [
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
    firstSignIn: '2026-06-15',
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
    firstSignIn: '2026-06-15',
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
    firstSignIn: '2026-06-15',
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
    firstSignIn: '2026-06-15',
  },
];

/** These users show what those see who have been here before something changed, and who begin today. */
const others: readonly CloudUser[] = [
  {
    accountId: 'account-yara-mansour',
    uid: '4100005',
    givenName: 'Yara',
    surname: 'Mansour',
    email: 'yara.mansour@brightwater.example',
    jobTitle: 'Office Manager',
    locale: 'en',
    country: 'US',
    isTeamAdmin: false,
    firstSignIn: '2025-10-06',
  },
  {
    accountId: 'account-simon-achterberg',
    uid: '4100006',
    givenName: 'Simon',
    surname: 'Achterberg',
    email: 'simon.achterberg@brightwater.example',
    jobTitle: 'IT Manager',
    locale: 'en',
    country: 'US',
    isTeamAdmin: true,
  },
  {
    accountId: 'account-imani-clarke',
    uid: '4100007',
    givenName: 'Imani',
    surname: 'Clarke',
    email: 'imani.clarke@brightwater.example',
    jobTitle: 'Marketing Associate',
    locale: 'en',
    country: 'US',
    isTeamAdmin: false,
  },
];

/** People of the sample company whom the sign-in page offers. The workspace has many more people. */
export const sampleUsers: readonly CloudUser[] = [...projectOwners, ...others];

export const settledUsers = sampleUsers.filter(({ firstSignIn }) => firstSignIn);
