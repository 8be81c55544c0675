import type { ValueType } from '#schemas/persistent-store.ts';

export type PersistentStoreOwner = 'user' | 'team';

export interface PersistentStoreValue {
  key: string;
  /** Always text; the type says how to read it. */
  value: string;
  valueType: ValueType;
}

/** A small object that the cloud keeps for the user or their team. */
export interface PersistentStoreObject {
  objectKey: string;
  ownerId: string;
  ownerType: PersistentStoreOwner;
  /** Grows with each write. */
  revision: bigint;
  createdAt: Date | undefined;
  updatedAt: Date | undefined;
  /** Undefined for an object that stays. */
  expiresAt: Date | undefined;
  sizeBytes: bigint;
  values: PersistentStoreValue[];
}

export interface ObjectAddress {
  objectKey: string;
  /** "user" unless told. */
  ownerType?: PersistentStoreOwner | undefined;
}

export interface PutObjectArgument extends ObjectAddress {
  /** The write fails when the object has another one. 0: whatever it has. */
  expectedRevision?: bigint | undefined;
  /** 0: for ever. */
  ttlSeconds?: bigint | undefined;
  values: PersistentStoreValue[];
  /** Keeps the object's other values. */
  partialUpdate?: boolean | undefined;
  deleteValueKeys?: string[] | undefined;
}

/**
 * The server-side store of small objects. Calls fail with a `PersistentStoreError`; none is tried
 * again.
 */
export interface PersistentStoreMethods {
  /** Answers the object as it is after the write. */
  putObject(argument: PutObjectArgument): Promise<PersistentStoreObject>;
  /** Undefined when there is no such object. */
  getObject(argument: ObjectAddress): Promise<PersistentStoreObject | undefined>;
  getObjects(argument: {
    objectKeys: string[];
    ownerType?: PersistentStoreOwner;
  }): Promise<{ objects: PersistentStoreObject[]; notFoundKeys: string[] }>;
  /** Deletes an object. Also settles when there was none. */
  deleteObject(argument: ObjectAddress): Promise<void>;
  listObjects(argument: {
    ownerType?: PersistentStoreOwner;
    keyPrefix?: string;
    /** The cursor of the answer before this one. */
    cursor?: string;
    limit?: number;
  }): Promise<{ objects: PersistentStoreObject[]; cursor: string; hasMore: boolean }>;
}
