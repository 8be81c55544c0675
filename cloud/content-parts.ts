import { connectors } from './apps/connector-routes.ts';
import { assistant } from './assistant/assistant-part.ts';
import { calendar } from './calendar/calendar-part.ts';
import type { CloudPart } from './cloud-part.ts';
import { files } from './files/file-routes.ts';
import { persistentStore } from './routes/persistent-store.ts';
import { search } from './search/search-part.ts';
import { sites } from './sites/sites-part.ts';
import { stacks } from './stacks/stacks-part.ts';

/** What the cloud can do with the contents of the workspace, which the search prepares. */
export const contentParts: readonly CloudPart[] = [
  search,
  connectors,
  calendar,
  files,
  stacks,
  sites,
  assistant,
  persistentStore,
];
