import type { CloudPart } from './cloud-part.ts';
import { contentParts } from './content/content-parts.ts';
import { accounts } from './routes/accounts.ts';

/** All that this cloud can do, in the order in which it is prepared. */
export const cloudParts: readonly CloudPart[] = [accounts, ...contentParts];
