import { createContext } from 'react';

export interface MotionContextValue {
  /** The user's choice; absent where only the system's preference counts. */
  hasReducedMotion?: boolean | undefined;
  /** The root of the interface whose motion this is about. */
  rootElement?: HTMLElement | null | undefined;
}

export const MotionContext = createContext<MotionContextValue>({});
