/*
 * Carries the calls of the store's contract to the cloud over gRPC and turns the replies back into
 * plain objects. Each method hands its work to callStore, which supplies a client, a signal and a
 * time limit and converts whatever the work throws. On the way out toOwnerType translates the
 * owner, and on the way back toStoreObject translates the stored object. Nothing is remembered
 * between calls.
 */
import { type Timestamp, timestampDate } from '@bufbuild/protobuf/wkt';
import type { CallOptions, Client } from '@connectrpc/connect';
import { buildSettings } from '#runtime/build-settings.ts';
import {
  OwnerType,
  type PersistenceObject,
  VeskPersistentStore,
} from '#schemas/persistent-store.ts';
import { cancellable } from '#services/hvk-api/cancellable.ts';
import { createGrpcClient } from '#services/hvk-api/grpc-client.ts';
import type {
  PersistentStoreMethods,
  PersistentStoreObject,
  PersistentStoreOwner,
} from './contract.ts';
import { convertFailure } from './convert-failure.ts';
import { PersistentStoreError } from './persistent-store-error.ts';

/** The store's methods, for the service that calls the cloud. */
export const persistentStoreMethods: PersistentStoreMethods = {
  putObject: ({ objectKey, ownerType, expectedRevision, ttlSeconds, ...update }) =>
    callStore('putObject', async (store, options) => {
      // Checked inside the call, so an empty key rejects through convertFailure like other
      // failures, and before a request is sent.
      checkKey(objectKey);
      const { values, partialUpdate, deleteValueKeys } = update;
      // The contract says key where the message says valueKey: { key: 'config' } leaves as {
      // valueKey: 'config' }, and toStoreObject turns it round again.
      const value = {
        values: values.map(({ key, value, valueType }) => ({ valueKey: key, value, valueType })),
        partialUpdate,
        deleteValueKeys,
      };
      const { object } = await store.putObject(
        {
          objectKey,
          ownerType: toOwnerType(ownerType),
          expectedRevision,
          ttlSeconds,
          update: { case: 'updateData', value },
        },
        options,
      );
      // The contract promises the stored object, so a reply without one counts as a failure.
      if (!object) throw new PersistentStoreError('putObject returned empty response');
      return toStoreObject(object);
    }),

  getObject: ({ objectKey, ownerType }) =>
    callStore('getObject', async (store, options) => {
      const request = { objectKey, ownerType: toOwnerType(ownerType) };
      // Absence can arrive as a failure of kind notFound or as a reply with notFound set. Both end
      // as undefined, while other failures still reject.
      const { object, notFound } = await store
        .getObject(request, options)
        .catch((failure: unknown) => takeMissing('getObject', failure));
      return object && !notFound ? toStoreObject(object) : undefined;
    }),

  getObjects: ({ objectKeys, ownerType }) =>
    callStore('getObjects', async (store, options) => {
      const request = { objectKeys, ownerType: toOwnerType(ownerType) };
      const { objects, notFoundKeys } = await store.getObjects(request, options);
      return { objects: objects.map(toStoreObject), notFoundKeys };
    }),

  deleteObject: ({ objectKey, ownerType }) =>
    callStore('deleteObject', async (store, options) => {
      const request = { objectKey, ownerType: toOwnerType(ownerType) };
      // Deleting an object that isn't there succeeds, so a repeated delete does no harm to the
      // caller.
      await store
        .deleteObject(request, options)
        .catch((failure: unknown) => takeMissing('deleteObject', failure));
    }),

  listObjects: ({ ownerType, keyPrefix, cursor: after, limit }) =>
    callStore('listObjects', async (store, options) => {
      // The parameter is renamed because the cursor of the reply is declared in this same block:
      // reading that name here would throw before its declaration is reached.
      const request = { ownerType: toOwnerType(ownerType), keyPrefix, cursor: after, limit };
      const { objects, cursor, hasMore } = await store.listObjects(request, options);
      return { objects: objects.map(toStoreObject), cursor, hasMore };
    }),
};

function callStore<Result>(
  operation: string,
  call: (store: Client<typeof VeskPersistentStore>, options: CallOptions) => Promise<Result>,
): Promise<Result> {
  return cancellable(async (signal) => {
    try {
      const options = { signal, timeoutMs: buildSettings.storeTimeLimitMs };
      // The await keeps a rejection inside this try. Without it the promise would leave first, and
      // convertFailure would not see the failure.
      return await call(createGrpcClient(VeskPersistentStore), options);
    } catch (failure) {
      throw convertFailure(operation, failure);
    }
  });
}

/** The cloud would take it for another object, or for none. */
function checkKey(objectKey: string): void {
  if (!objectKey) throw new PersistentStoreError('An object needs a key');
}

/** Answers nothing when there was no such object, and fails with everything else. */
function takeMissing(
  operation: string,
  failure: unknown,
): { object?: PersistenceObject; notFound: true } {
  // What is thrown again here meets convertFailure a second time in callStore, so that function
  // has to accept its own result.
  const error = convertFailure(operation, failure);
  if (error.kind !== 'notFound') throw error;
  return { notFound: true };
}

function toOwnerType(owner: PersistentStoreOwner = 'user'): OwnerType {
  return owner === 'team' ? OwnerType.TEAM : OwnerType.USER;
}

function toStoreObject(object: PersistenceObject): PersistentStoreObject {
  const { objectKey, ownerId, ownerType, revision, sizeBytes, payload } = object;
  // An owner type other than TEAM reads as 'user', a payload without a value gives an empty list,
  // and a missing time stays undefined.
  return {
    objectKey,
    ownerId,
    ownerType: ownerType === OwnerType.TEAM ? 'team' : 'user',
    revision,
    createdAt: toDate(object.createdAt),
    updatedAt: toDate(object.updatedAt),
    expiresAt: toDate(object.expiresAt),
    sizeBytes,
    values: (payload.value?.values ?? []).map(({ valueKey, value, valueType }) => ({
      key: valueKey,
      value,
      valueType,
    })),
  };
}

function toDate(time: Timestamp | undefined): Date | undefined {
  return time && timestampDate(time);
}
