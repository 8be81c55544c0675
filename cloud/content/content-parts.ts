import type { CloudPart } from '../cloud-part.ts';

/** What the cloud can do with the contents of the workspace. */
export const contentParts: readonly CloudPart[] = [];
