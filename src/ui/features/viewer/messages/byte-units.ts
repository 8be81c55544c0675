/*
 * Gives the message for each unit that formatByteSize can print, by the place where the size
 * stands. The English texts are the same in both variants, but their ids differ, so that a catalog
 * can translate them apart.
 */
import type { MessageDescriptor } from 'react-intl';

/** Where a size stands: translations may differ. */
export const ByteUnitVariant = { DEFAULT: 0, PRODUCTS_PAGE: 1 } as const;
export type ByteUnitVariant = (typeof ByteUnitVariant)[keyof typeof ByteUnitVariant];

type ByteUnit = 'bytes' | 'KB' | 'MB' | 'GB' | 'TB';

/**
 * The nested records make it a type error to add a variant or a unit without its message.
 */
export const byteUnitMessages: Readonly<
  Record<ByteUnitVariant, Readonly<Record<ByteUnit, MessageDescriptor>>>
> = {
  [ByteUnitVariant.DEFAULT]: {
    bytes: { id: 'I7KA8j', defaultMessage: '{count, plural, one{byte} other{bytes}}' },
    KB: { id: 'MVs5oP', defaultMessage: 'KB' },
    MB: { id: 'bpefQm', defaultMessage: 'MB' },
    GB: { id: 'UFpE+s', defaultMessage: 'GB' },
    TB: { id: '+KkCsG', defaultMessage: 'TB' },
  },
  [ByteUnitVariant.PRODUCTS_PAGE]: {
    bytes: { id: 'kP3nBp', defaultMessage: '{count, plural, one{byte} other{bytes}}' },
    KB: { id: '9+V9f/', defaultMessage: 'KB' },
    MB: { id: 'rnAmY5', defaultMessage: 'MB' },
    GB: { id: 'VOKg9w', defaultMessage: 'GB' },
    TB: { id: 'S/f0R6', defaultMessage: 'TB' },
  },
};
