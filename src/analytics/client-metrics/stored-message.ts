import { type DescMessage, fromBinary, type MessageShape, toBinary } from '@bufbuild/protobuf';
import { base64Decode, base64Encode } from '@bufbuild/protobuf/wire';

/** A message as text, for the page's local storage. */
export function marshalProto<Schema extends DescMessage>(
  schema: Schema,
  message: MessageShape<Schema>,
): string {
  return base64Encode(toBinary(schema, message));
}

/** Fails when the text is damaged. */
export function unmarshalProto<Schema extends DescMessage>(
  schema: Schema,
  text: string,
): MessageShape<Schema> {
  return fromBinary(schema, base64Decode(text));
}
