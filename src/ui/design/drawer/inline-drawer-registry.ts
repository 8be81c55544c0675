import { createContext, type RefObject } from 'react';
import type { DrawerAlignment } from './drawer-types.ts';

/** An inline drawer, as its frame knows it. */
export interface RegisteredDrawer {
  alignment: DrawerAlignment;
  /** Pixels: the width, or the height of a bottom drawer; -1 before it was measured. */
  dimension: number;
  /** Already false for users who prefer less motion. */
  shouldAnimate: boolean;
  isOpen: boolean;
}

export interface FrameState {
  numberOfDrawers: 0 | 1;
  drawer: RegisteredDrawer | undefined;
}

export type FrameAction =
  { type: 'register' | 'update'; drawer: RegisteredDrawer } | { type: 'unregister' };

export const emptyFrame: FrameState = { numberOfDrawers: 0, drawer: undefined };

export function frameReducer(state: FrameState, action: FrameAction): FrameState {
  switch (action.type) {
    case 'register':
      if (state.numberOfDrawers > 0) {
        throw new Error(
          'Inline Drawer was already created in within this Frame, and will not function accurately. Have you considered using nested Frames?',
        );
      }
      return { numberOfDrawers: 1, drawer: { ...action.drawer } };
    case 'update':
      return { ...state, drawer: { ...action.drawer } };
    case 'unregister':
      return emptyFrame;
    default:
      return state;
  }
}

export interface InlineDrawerFrameContextValue {
  dispatch: (action: FrameAction) => void;
  /** What makes room for the drawer. */
  bodyRef: RefObject<HTMLElement | null>;
}

export const InlineDrawerFrameContext = createContext<InlineDrawerFrameContextValue | null>(null);
