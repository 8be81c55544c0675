import type { CloudPart } from '../cloud-part.ts';
import { conversations } from './conversations.ts';
import { persistentStore } from './persistent-store.ts';

/** What the cloud can do with the contents of the workspace. */
export const contentParts: readonly CloudPart[] = [conversations, persistentStore];
