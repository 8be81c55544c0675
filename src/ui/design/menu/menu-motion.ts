/*
 * Decides which motion a menu's panel plays next and supplies the key frames for each. The choice
 * is a pure function of the previous motion and what is open now, so the caller has to keep the
 * result and hand it back as `current`. Menus that do not slide just open and close; sliding ones
 * follow separate rules for the outer panel and for submenus, because a submenu takes its parent's
 * place.
 */
import type { MotionDefinition } from '../motion/use-motion.ts';
import { motionTokens } from '../tokens/motion-tokens.ts';
import { panelMotionTime, type TriggerOffset } from './menu-context.ts';

/** The states that a panel moves through, by the numbers that motion providers know. */
export const panelMotion = {
  slideInFromLeft: 0,
  slideInFromRight: 1,
  slideOutToLeft: 2,
  slideOutToRight: 3,
  rest: 4,
  open: 5,
  close: 6,
} as const;

export type PanelMotion = (typeof panelMotion)[keyof typeof panelMotion];

/** Pixels that a panel slides in from; as much room is kept free beside it. */
export const slideDistance = 24;

export interface PanelSituation {
  current: PanelMotion;
  isOpen: boolean;
  /** The panel was closed in the render before. */
  hasJustOpened: boolean;
  hasActiveSubmenu: boolean;
  isRootMenuOpen: boolean;
  isSubmenu: boolean;
  /** Submenus take the place of their parent instead of standing beside it. */
  slides: boolean;
}

/**
 * Asking again with the result as `current` and all else unchanged gives the same result, so
 * repeated renders do not restart a motion.
 */
export function nextPanelMotion(situation: PanelSituation): PanelMotion {
  const { current, isOpen, isRootMenuOpen } = situation;
  if (situation.slides) {
    return situation.isSubmenu ? nextInSubmenu(situation) : nextInOuterPanel(situation);
  }
  // A panel needs the outermost menu open too, so a submenu closes along with it.
  if (isOpen && isRootMenuOpen) return panelMotion.open;
  // A panel at rest has not been shown, so it has nothing to close.
  return current === panelMotion.rest ? current : panelMotion.close;
}

function nextInOuterPanel(situation: PanelSituation): PanelMotion {
  const { slideInFromLeft, slideOutToLeft, open, close } = panelMotion;
  const { current, isOpen, hasActiveSubmenu } = situation;
  const isShown = current === open || current === slideInFromLeft;
  // A panel that has slid out for its submenu is already invisible. It keeps its state, because
  // `close` starts at full opacity and would make it flash up.
  if (!isOpen) return isShown ? close : current;
  // Comes before the other checks, so a panel left at `slideOutToLeft` by an earlier closing opens
  // from its trigger instead of sliding in from the left.
  if (situation.hasJustOpened) return open;
  if (hasActiveSubmenu) return isShown ? slideOutToLeft : current;
  // Reopened before the closing was through.
  if (current === close) return open;
  return current === slideOutToLeft ? slideInFromLeft : current;
}

function nextInSubmenu(situation: PanelSituation): PanelMotion {
  const { slideInFromLeft, slideInFromRight, slideOutToLeft, slideOutToRight, close } = panelMotion;
  const { current, isOpen, hasActiveSubmenu, isRootMenuOpen } = situation;
  if (!isOpen) {
    // Also the waiting place of a submenu not opened yet. The last line slides a panel in only
    // from this state, so one opened straight from rest would stay at rest.
    if (isRootMenuOpen) return slideOutToRight;
    // The whole menu is closing: only a submenu in view fades with it, while one that is out of
    // view stays as it is.
    return current === slideInFromLeft || current === slideInFromRight ? close : current;
  }
  if (hasActiveSubmenu) return current === slideInFromRight ? slideOutToLeft : current;
  // Its own submenu has closed, so it returns from the side it left to.
  if (current === slideOutToLeft) return slideInFromLeft;
  return current === slideOutToRight ? slideInFromRight : current;
}

/**
 * `rest` has no entry and so no motion. For an offset of 8, a panel opening down starts at -8px
 * and one opening up at 8px, so both move away from the trigger. Slides out share the timing of
 * slides in, which keeps parent and submenu in step as they swap; only `close` eases as an exit.
 */
export function panelMotionStates(
  direction: 'up' | 'down',
  offset: TriggerOffset,
): { readonly [State in PanelMotion]?: MotionDefinition } {
  const { Enter, Exit } = motionTokens.Easing;
  const enter = { duration: panelMotionTime, ease: Enter };
  const exit = { duration: panelMotionTime, ease: Exit };
  // From the trigger, or back towards it.
  const start = `translate(0, ${direction === 'up' ? offsetLength(offset) : -offsetLength(offset)}px)`;
  const place = 'translate(0, 0)';
  const left = `translate(-${slideDistance}px, 0)`;
  const right = `translate(${slideDistance}px, 0)`;
  const appearing = (from: string) => ({ transform: [from, place], opacity: [0, 1] });
  const leaving = (to: string) => ({ transform: [place, to], opacity: [1, 0] });
  return {
    [panelMotion.slideInFromLeft]: { keyFrames: appearing(left), options: enter },
    [panelMotion.slideInFromRight]: { keyFrames: appearing(right), options: enter },
    [panelMotion.slideOutToLeft]: { keyFrames: leaving(left), options: enter },
    [panelMotion.slideOutToRight]: { keyFrames: leaving(right), options: enter },
    [panelMotion.open]: { keyFrames: appearing(start), options: enter },
    [panelMotion.close]: { keyFrames: leaving(start), options: exit },
  };
}

/**
 * Takes the first axis that is set, and zero counts as set: `{ mainAxis: 0, crossAxis: 6 }` gives
 * 0, `{ crossAxis: 6 }` gives 6 and an empty object 0.
 */
function offsetLength(offset: TriggerOffset): number {
  if (typeof offset === 'number') return offset;
  return offset.mainAxis ?? offset.alignmentAxis ?? offset.crossAxis ?? 0;
}
