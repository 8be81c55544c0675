import { Code, ConnectError } from '@connectrpc/connect';
import {
  DeleteObjectErrorSchema,
  GetObjectErrorSchema,
  GetObjectsErrorSchema,
  ListObjectsErrorSchema,
  PutObjectErrorSchema,
} from '#schemas/persistent-store.ts';
import {
  PersistentStoreError,
  type PersistentStoreErrorKind,
  persistentStoreErrorKinds,
  persistentStoreErrorNames,
} from './persistent-store-error.ts';

/** Whatever a call of the store failed with, as the error that its callers know. */
export function convertFailure(operation: string, thrown: unknown): PersistentStoreError {
  if (thrown instanceof PersistentStoreError) return thrown;
  const failure = ConnectError.from(thrown);
  const message = `${operation} failed: ${failure.message}`;
  return new PersistentStoreError(message, kindOf(failure), { cause: thrown });
}

function kindOf(failure: ConnectError): PersistentStoreErrorKind | undefined {
  for (const schema of detailSchemas) {
    const kind = failure.findDetails(schema)[0]?.err.case;
    if (kind) return kind;
  }
  // Without details, the cloud names the kind in its message or leaves it to the status.
  const named = persistentStoreErrorKinds[persistentStoreErrorNames.indexOf(failure.rawMessage)];
  return named ?? kindsByCode[failure.code];
}

const detailSchemas = [
  PutObjectErrorSchema,
  GetObjectErrorSchema,
  GetObjectsErrorSchema,
  DeleteObjectErrorSchema,
  ListObjectsErrorSchema,
] as const;

const kindsByCode: { readonly [code in Code]?: PersistentStoreErrorKind } = {
  [Code.NotFound]: 'notFound',
  [Code.PermissionDenied]: 'notAuthorized',
};
