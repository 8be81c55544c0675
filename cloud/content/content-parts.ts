import { connectors } from '../apps/connector-routes.ts';
import { calendar } from '../calendar/calendar-part.ts';
import type { CloudPart } from '../cloud-part.ts';
import { files } from '../files/file-routes.ts';
import { search } from '../search/search-part.ts';
import { stacks } from '../stacks/stacks-part.ts';
import { conversations } from './conversations.ts';
import { persistentStore } from './persistent-store.ts';

/** What the cloud can do with the contents of the workspace, which the search prepares. */
export const contentParts: readonly CloudPart[] = [
  search,
  connectors,
  calendar,
  files,
  stacks,
  conversations,
  persistentStore,
];
