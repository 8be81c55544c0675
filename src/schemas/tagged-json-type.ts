import type { JsonValue, Message } from '@bufbuild/protobuf';
import type { Empty, Timestamp, Value } from '@bufbuild/protobuf/wkt';

/**
 * The type of a message's tagged JSON, made from the message's own type:
 * `TaggedJson<FlairEnvelope>` is what a stored answer holds. Every key may be missing, because
 * servers leave out what is empty. A oneof is a union to switch over by its ".tag".
 */
export type TaggedJson<M extends Message> = {
  [Name in keyof M as Name extends `$${string}` ? never : SchemaName<Name>]?: TaggedValue<M[Name]>;
};

export type TaggedEnum = { '.tag': string } | number;

type TaggedValue<T> = T extends undefined
  ? never
  : T extends Timestamp
    ? string
    : T extends Value
      ? JsonValue
      : T extends Empty
        ? object
        : T extends Message
          ? TaggedJson<T>
          : T extends Uint8Array
            ? string
            : T extends bigint
              ? number | string
              : T extends number
                ? number extends T
                  ? number
                  : TaggedEnum
                : T extends string | boolean
                  ? T
                  : T extends readonly (infer Item)[]
                    ? TaggedValue<Item>[]
                    : T extends { case: string; value: unknown }
                      ? TaggedMember<SchemaName<T['case']>, T['value']>
                      : T extends { case: undefined }
                        ? { '.tag': 'other' }
                        : { [Key in keyof T]: TaggedValue<T[Key]> };

type TaggedMember<Tag extends string, T> = { '.tag': Tag } & (T extends Message
  ? TaggedValue<T>
  : { [Name in Tag]?: TaggedValue<T> });

/** The one name whose underscore doesn't come back from its form in memory. */
type SchemaName<Name> = Name extends 'id3p'
  ? 'id_3p'
  : Name extends string
    ? SnakeCase<Name>
    : never;

type SnakeCase<
  Text extends string,
  Done extends string = '',
> = Text extends `${infer First}${infer Rest}`
  ? SnakeCase<Rest, `${Done}${First extends Lowercase<First> ? First : `_${Lowercase<First>}`}`>
  : Done;
