import { createContext } from 'react';
import type { IconSize } from './icon-size.ts';

/** What a control says about the icons inside it, so that callers pass bare icons. */
export interface IconOverrides {
  UIIconOverrides?: {
    size?: IconSize;
    /** In place of what the size's name stands for. */
    pixels?: number | undefined;
    isOpticallyAligned?: boolean;
  };
}

export const IconOverridesContext = createContext<IconOverrides>({});
