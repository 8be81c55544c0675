import { useMemo } from 'react';
import type { IconOverrides } from '../icons/icon-overrides.ts';
import { controlIconSize } from '../icons/icon-size.ts';
import type { ButtonSize } from './button-types.ts';

/** What a button says about its icons: the same object while nothing changes. */
export function useButtonIcons(
  size: ButtonSize,
  pixels: number | undefined,
  isOpticallyAligned?: true,
): IconOverrides {
  return useMemo(
    () => ({
      UIIconOverrides: {
        size: controlIconSize(size),
        pixels,
        // Only icons of the usual size have room around them to spare.
        ...(isOpticallyAligned && pixels === undefined && { isOpticallyAligned }),
      },
    }),
    [size, pixels, isOpticallyAligned],
  );
}
