import { getp } from '#mesh/services.ts';
import type { ValueType } from '#schemas/persistent-store.ts';
import type { ObjectAddress, PutObjectArgument } from './contract.ts';
import { decodeValue, encodeValue } from './value-codec.ts';

type ReadOptions = Partial<ObjectAddress>;
type WriteOptions = Partial<PutObjectArgument>;

export interface SetValueOptions extends Pick<WriteOptions, 'ownerType' | 'expectedRevision'> {
  /** Unless told, the one that fits the value. */
  valueType?: ValueType;
}

const { getObject, putObject } = getp('hvk-api').grpc.persistentStore;

/** An object of the server-side store as a record of named values. Fails as the store does. */
export const persistentStoreKeyValue = {
  /** Undefined when the object or the value is missing. */
  async getValue(objectKey: string, key: string, options?: ReadOptions): Promise<unknown> {
    const object = await getObject({ objectKey, ...options });
    const value = object?.values.find((candidate) => candidate.key === key);
    return value && decodeValue(value);
  },

  async setValue(
    objectKey: string,
    key: string,
    value: unknown,
    { valueType, ownerType, expectedRevision }: SetValueOptions = {},
  ): Promise<void> {
    const values = [encodeValue(key, value, valueType)];
    await putObject({ objectKey, values, partialUpdate: true, ownerType, expectedRevision });
  },

  /** Undefined when the object is missing. */
  async getAll(
    objectKey: string,
    options?: ReadOptions,
  ): Promise<Record<string, unknown> | undefined> {
    const object = await getObject({ objectKey, ...options });
    return (
      object && Object.fromEntries(object.values.map((value) => [value.key, decodeValue(value)]))
    );
  },

  /** Removes the object's other values. */
  async setAll(
    objectKey: string,
    record: Readonly<Record<string, unknown>>,
    options?: WriteOptions,
  ): Promise<void> {
    const values = Object.entries(record).map(([key, value]) => encodeValue(key, value));
    await putObject({ objectKey, values, partialUpdate: false, ...options });
  },

  async deleteValue(objectKey: string, key: string, options?: WriteOptions): Promise<void> {
    const update = { values: [], partialUpdate: true, deleteValueKeys: [key] };
    await putObject({ objectKey, ...update, ...options });
  },
};
