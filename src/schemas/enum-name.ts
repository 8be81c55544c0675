import type { DescEnum } from '@bufbuild/protobuf';

/**
 * The constant that stands for a number, such as "CONTEXT_SELECTION". Enumerations are open:
 * a number that a newer server sends has no name.
 */
export function enumName(schema: DescEnum, value: number): string | undefined {
  return schema.value[value]?.localName;
}
