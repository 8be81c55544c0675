/*
 * Joins the sample users and a table of colleagues into one list when the module loads, and finds
 * people in it by name or account id. The ids and email addresses of colleagues are made from
 * their names, so a new name changes both.
 */
import { type CloudUser, fullNameOf, sampleUsers, settledUsers } from '../sample-team.ts';
import { withoutAccents } from './spelling.ts';

/** Someone of the sample company. Only the sample users can sign in. */
export interface Person {
  accountId: string;
  name: string;
  email: string;
  jobTitle: string;
}

const colleagues: readonly (readonly [name: string, jobTitle: string])[] = [
  ['Daniel Okafor', 'Chief Executive'],
  ['Ingrid Halvorsen', 'Head of Engineering'],
  ['Tomás Rivera', 'Hardware Lead'],
  ['Priya Raman', 'Data Scientist'],
  ['Noah Feldman', 'Account Executive'],
  ['Amara Diallo', 'Head of Sales'],
  ['Lukas Weber', 'Firmware Engineer'],
  ['Sofia Marchetti', 'Marketing Manager'],
  ['Kenji Mori', 'Field Engineer'],
  ['Hannah Doyle', 'People Partner'],
  ['Samuel Adeyemi', 'Security Engineer'],
  ['Clara Nováková', 'Front-end Engineer'],
  ['Mateo Vargas', 'Support Engineer'],
  ['Freya Lindholm', 'Hydrologist'],
  ['Arjun Mehta', 'Platform Engineer'],
  ['Zoe Papadakis', 'Content Designer'],
  ['Victor Lemaire', 'Operations Manager'],
  ['Nadia Haddad', 'Legal Counsel'],
  ['Ethan Brooks', 'Supply Chain Manager'],
  ['Mei Tanaka', 'Quality Engineer'],
  ['Pavel Dvořák', 'Mobile Engineer'],
  ['Rosa Jiménez', 'Customer Trainer'],
  ['Callum Reid', 'Partner Manager'],
];

const toPerson = (user: CloudUser): Person => {
  const { accountId, email, jobTitle } = user;
  return { accountId, name: fullNameOf(user), email, jobTitle };
};

/**
 * The filter compares objects: `settledUsers` has to hold the very objects of `sampleUsers`, or
 * somebody would be listed twice.
 */
export const people: readonly Person[] = [
  ...settledUsers.map(toPerson),
  ...colleagues.map(([name, jobTitle]) => {
    // Only the first space is replaced, as names have two words: "Daniel Okafor" becomes
    // `daniel.okafor` here and `account-daniel-okafor` as an account id.
    const id = withoutAccents(name).toLowerCase().replace(' ', '.');
    return {
      accountId: `account-${id.replace('.', '-')}`,
      name,
      email: `${id}@brightwater.example`,
      jobTitle,
    };
  }),
  ...sampleUsers.filter((user) => !settledUsers.includes(user)).map(toPerson),
];

/**
 * The name has to match exactly, accents included. Throws if nobody has it.
 */
export function findPerson(name: string): Person {
  const person = people.find((candidate) => candidate.name === name);
  if (!person) throw new Error(`Nobody here is called ${name}`);
  return person;
}

export function findPersonById(accountId: string): Person | undefined {
  return peopleById.get(accountId);
}

/**
 * Built after `people`, which it reads while the module loads. Of two equal ids the later person
 * would win.
 */
const peopleById = new Map(people.map((person) => [person.accountId, person]));
