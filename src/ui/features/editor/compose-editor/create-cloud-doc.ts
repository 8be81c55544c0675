/*
 * Passes a document's kind, title and options to the cloud service, which is looked up on each
 * call.
 */
import { getp } from '#mesh/services.ts';
import type {
  CloudDocument,
  CloudDocumentKind,
  CloudDocumentOptions,
} from '#services/cloud-docs/contract.ts';

/** Fails when the cloud refuses. */
export function createCloudDoc(
  kind: CloudDocumentKind,
  title: string,
  options: CloudDocumentOptions,
): Promise<CloudDocument> {
  return getp('cloud-docs').createDoc(kind, title, options);
}
