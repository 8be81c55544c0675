import { ScalarType } from '@bufbuild/protobuf';
import { base64Decode } from '@bufbuild/protobuf/wire';

/**
 * A value that a field of the type can hold and encode: the JSON's own where it fits, the type's
 * zero where it doesn't.
 */
export function scalarFromJson(type: ScalarType, json: unknown): unknown {
  switch (type) {
    case ScalarType.STRING:
      // Half an emoji, left by whoever cut the text, can't be encoded.
      return typeof json === 'string' ? json.toWellFormed() : '';
    case ScalarType.BOOL:
      return json === true;
    case ScalarType.BYTES:
      return bytesFromJson(json);
    case ScalarType.INT64:
    case ScalarType.SINT64:
    case ScalarType.SFIXED64:
      return bigintFromJson(json, BigInt.asIntN);
    case ScalarType.UINT64:
    case ScalarType.FIXED64:
      return bigintFromJson(json, BigInt.asUintN);
    case ScalarType.UINT32:
    case ScalarType.FIXED32:
      return typeof json === 'number' && json >>> 0 === json ? json : 0;
    case ScalarType.FLOAT:
      return typeof json === 'number' && Number.isFinite(Math.fround(json)) ? json : 0;
    case ScalarType.DOUBLE:
      return typeof json === 'number' ? json : 0;
    default:
      return typeof json === 'number' && isInt32(json) ? json : 0;
  }
}

function bytesFromJson(json: unknown): Uint8Array {
  try {
    return typeof json === 'string' ? base64Decode(json) : new Uint8Array();
  } catch {
    return new Uint8Array();
  }
}

function bigintFromJson(json: unknown, wrap: (bits: number, value: bigint) => bigint): bigint {
  const value =
    (typeof json === 'number' && Number.isInteger(json)) ||
    (typeof json === 'string' && /^-?\d{1,20}$/.test(json))
      ? BigInt(json)
      : 0n;
  return wrap(64, value) === value ? value : 0n;
}

export function isInt32(value: number): boolean {
  return (value | 0) === value;
}
