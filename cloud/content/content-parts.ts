import type { CloudPart } from '../cloud-part.ts';
import { conversations } from './conversations.ts';
import { files } from './files.ts';
import { persistentStore } from './persistent-store.ts';
import { search } from './search.ts';
import { stacks } from './stacks.ts';
import { connectors } from './work-apps.ts';

/** What the cloud can do with the contents of the workspace, which the search prepares. */
export const contentParts: readonly CloudPart[] = [
  search,
  connectors,
  files,
  stacks,
  conversations,
  persistentStore,
];
