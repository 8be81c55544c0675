/*
 * Serves small objects under keys, with one shelf for each user and each team. The owner is taken
 * from the request context, so a client chooses between user and team but can't name an id.
 * Expired objects are treated as absent when read, listed or overwritten, without being removed
 * for it. A write is merged with what is there and measured before it is stored, and its revision
 * lets clients notice that somebody else wrote in between.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { timestampFromMs } from '@bufbuild/protobuf/wkt';
import { Code, ConnectError, type HandlerContext } from '@connectrpc/connect';
import {
  GetObjectsErrorSchema,
  OwnerType,
  type PersistenceObjectSchema,
  PutObjectErrorSchema,
  type PutObjectRequest,
  type ValueType,
  VeskPersistentStore,
} from '#schemas/persistent-store.ts';
import type { CloudPart } from '../cloud-part.ts';
import { requestContextOf } from '../request-context.ts';
import type { Records, StoredRecord } from '../store/records.ts';

/**
 * Counted in UTF-16 units, as `length` does. A key of exactly this length is accepted.
 */
const longestKey = 1024;
/** Characters that all values of an object may have together. */
const largestObject = 1024 * 1024;
/**
 * For one call of `getObjects`.
 */
const mostKeys = 100;
/**
 * Applies when the client names no limit; a positive one is taken as it is.
 */
const pageLength = 100;

/** Small objects that clients keep for their user or team. */
export const persistentStore: CloudPart = {
  services(router) {
    router.service(VeskPersistentStore, {
      putObject(request, context) {
        const shelf = openShelf(request.ownerType, context);
        // `put` reads the object, compares its revision and then writes. It runs in a transaction
        // because a write in between would make that comparison worthless.
        const { store } = requestContextOf(context);
        return {
          object: toMessage(
            shelf,
            store.transaction(() => put(shelf, request)),
          ),
        };
      },
      getObject({ objectKey, ownerType }, context) {
        const shelf = openShelf(ownerType, context);
        const record = find(shelf, objectKey);
        // Absence is an ordinary answer here, while `deleteObject` makes it an error.
        return record ? { object: toMessage(shelf, record) } : { notFound: true };
      },
      getObjects({ objectKeys, ownerType }, context) {
        if (objectKeys.length > mostKeys) {
          const value = { err: { case: 'tooManyKeys' as const, value: {} } };
          throw refusal('too_many_keys', { desc: GetObjectsErrorSchema, value });
        }
        const shelf = openShelf(ownerType, context);
        // The empty list makes `flatMap` drop keys without an object, and the rest keep the order
        // they were asked for in.
        const found = objectKeys.flatMap((key) => find(shelf, key) ?? []);
        return {
          objects: found.map((record) => toMessage(shelf, record)),
          notFoundKeys: objectKeys.filter((key) => !found.some(({ id }) => id === key)),
        };
      },
      deleteObject({ objectKey, ownerType }, context) {
        const { objects } = openShelf(ownerType, context);
        if (!objects.delete(objectKey)) throw new ConnectError('not_found', Code.NotFound);
        return {};
      },
      listObjects({ ownerType, keyPrefix, cursor, limit }, context) {
        const shelf = openShelf(ownerType, context);
        // The cursor is the last key of the page before, so paging goes on correctly even if that
        // object has been deleted since. Filter and sort must compare keys in the same way, or
        // pages would skip or repeat objects.
        const following = shelf.objects
          .list()
          .filter(
            (record) => record.id.startsWith(keyPrefix) && record.id > cursor && isAlive(record),
          )
          .sort((one, other) => (one.id < other.id ? -1 : 1));
        // Without a limit, 250 objects come as pages of 100, 100 and 50, and `hasMore` is false on
        // the third.
        const page = following.slice(0, limit > 0 ? limit : pageLength);
        // An empty page hands back the cursor it was given, so the client keeps its place.
        return {
          objects: page.map((record) => toMessage(shelf, record)),
          cursor: page.at(-1)?.id ?? cursor,
          hasMore: following.length > page.length,
        };
      },
    });
  },
};

interface KeptObject {
  /** Milliseconds since the epoch, like the others. */
  createdAt: number;
  updatedAt: number;
  /**
   * Absent for objects that don't expire.
   */
  expiresAt?: number;
  values: { valueKey: string; value: string; valueType: ValueType }[];
}

/** All objects of one owner. */
interface Shelf {
  ownerType: OwnerType;
  ownerId: string;
  objects: Records<KeptObject>;
}

/**
 * Whatever isn't TEAM is served as the user's own, and the shelf carries the type that was really
 * used.
 */
function openShelf(ownerType: OwnerType, context: HandlerContext): Shelf {
  const { user, team, store } = requestContextOf(context);
  const isTeam = ownerType === OwnerType.TEAM;
  const ownerId = isTeam ? team.id : user.accountId;
  const objects = store.records<KeptObject>('persistent-object', ownerId);
  return { ownerType: isTeam ? OwnerType.TEAM : OwnerType.USER, ownerId, objects };
}

function find({ objects }: Shelf, key: string): StoredRecord<KeptObject> | undefined {
  const record = objects.get(key);
  return record && isAlive(record) ? record : undefined;
}

/**
 * An object is gone from the very millisecond of its expiry.
 */
function isAlive({ value }: StoredRecord<KeptObject>): boolean {
  return value.expiresAt === undefined || value.expiresAt > Date.now();
}

function put(
  shelf: Shelf,
  { objectKey, expectedRevision, ttlSeconds, update }: PutObjectRequest,
): StoredRecord<KeptObject> {
  const present = find(shelf, objectKey);
  // Revision 0 means that the client doesn't mind what is there. Otherwise, with the object at 5,
  // only 5 passes; if there is no object, every other number is a conflict.
  if (expectedRevision !== 0n && expectedRevision !== present?.revision) {
    throw putRefusal('revisionConflict');
  }
  if (objectKey.length > longestKey) throw putRefusal('keyTooLong');
  // A request without an update counts as a full one with no values, and leaves an object that is
  // empty.
  const { values = [], partialUpdate = false, deleteValueKeys = [] } = update.value ?? {};
  // A partial update starts from the present values, a full one from nothing. With a and b
  // present, deleting a and setting c gives b and c. Deletions come first, so a key that is both
  // deleted and set ends up set.
  const kept = new Map(
    partialUpdate ? present?.value.values.map((value) => [value.valueKey, value]) : [],
  );
  for (const key of deleteValueKeys) kept.delete(key);
  for (const { valueKey, value, valueType } of values) {
    kept.set(valueKey, { valueKey, value, valueType });
  }
  const now = Date.now();
  // The lifetime starts anew with each write: 60 seconds give now + 60000, and a write without one
  // removes an earlier expiry.
  const object: KeptObject = {
    createdAt: present?.value.createdAt ?? now,
    updatedAt: now,
    ...(ttlSeconds > 0n && { expiresAt: now + Number(ttlSeconds) * 1000 }),
    values: [...kept.values()],
  };
  // Measured after merging, since a small partial update can push an object over the limit.
  if (sizeOf(object) > largestObject) throw putRefusal('objectTooLarge');
  return shelf.objects.put(objectKey, object);
}

function toMessage(
  { ownerType, ownerId }: Shelf,
  { id, revision, value }: StoredRecord<KeptObject>,
): MessageInitShape<typeof PersistenceObjectSchema> {
  const { createdAt, updatedAt, expiresAt, values } = value;
  return {
    objectKey: id,
    ownerId,
    ownerType,
    revision,
    createdAt: timestampFromMs(createdAt),
    updatedAt: timestampFromMs(updatedAt),
    expiresAt: expiresAt === undefined ? undefined : timestampFromMs(expiresAt),
    sizeBytes: BigInt(sizeOf(value)),
    payload: { case: 'updateData', value: { values } },
  };
}

/**
 * A key "ab" with the value "xyz" counts as 5. The object's own key isn't included.
 */
function sizeOf({ values }: KeptObject): number {
  return values.reduce((size, { valueKey, value }) => size + valueKey.length + value.length, 0);
}

/**
 * The kind is both the message and the name of the case in the detail, so it must match the
 * schema.
 */
function putRefusal(kind: 'revisionConflict' | 'keyTooLong' | 'objectTooLarge'): ConnectError {
  const value = { err: { case: kind, value: {} } };
  return refusal(kind, { desc: PutObjectErrorSchema, value });
}

/** The detail says why, in a form that clients can read. */
function refusal(
  message: string,
  detail: NonNullable<ConstructorParameters<typeof ConnectError>[3]>[number],
): ConnectError {
  return new ConnectError(message, Code.FailedPrecondition, undefined, [detail]);
}
