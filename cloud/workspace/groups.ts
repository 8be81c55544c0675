/*
 * Builds the groups once, when the module loads: one holds the whole list of people, the others
 * pick from it by job title, so that somebody may be in none of those, as the Chief Executive is.
 */
import { sampleTeam } from '../sample-team.ts';
import { type Person, people } from './people.ts';

export interface Group {
  id: string;
  name: string;
  members: readonly Person[];
}

/** Whom one can share with at once. */
export const groups: readonly Group[] = [
  { id: 'group-everyone', name: `Everyone at ${sampleTeam.name}`, members: people },
  groupOf('group-product', 'Product and design', /product|design|data|hydro/i),
  groupOf('group-engineering', 'Engineering', /engineer|hardware/i),
  groupOf(
    'group-sales',
    'Sales and marketing',
    /sales|account exec|marketing|partner man|success/i,
  ),
];

function groupOf(id: string, name: string, jobs: RegExp): Group {
  // Give the patterns no `g` flag: `test` would then go on from its last match and miss people.
  return { id, name, members: people.filter(({ jobTitle }) => jobs.test(jobTitle)) };
}
