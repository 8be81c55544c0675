import { createContext, type ReactNode, useContext, useLayoutEffect, useMemo } from 'react';
import { isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('AppAnimationContext');
/** The style sheet stops all motion below it. */
const attribute = 'data-vesk-animations-disabled';

const AnimationState = createContext({ animationDisabled: false });

export interface AppAnimationContextProps {
  suspended?: boolean;
  children?: ReactNode;
}

/** Lets a desktop application that hosts the interface stop its animations. Elsewhere it does nothing. */
export function AppAnimationContext({ suspended = false, children }: AppAnimationContextProps) {
  const isHosted = isEmbeddedDesktopExperience();
  const animationDisabled = isHosted && suspended;

  useLayoutEffect(() => {
    if (!isHosted) {
      log.infoRemoteNoPii('Skipping animation update - not WQX config');
      return;
    }
    log.infoRemoteNoPii(`Updating animationDisabled to ${animationDisabled}`);
    log.infoRemoteNoPii(animationDisabled ? 'Disabling animations' : 'Enabling animations');
    const root = document.documentElement;
    root.toggleAttribute(attribute, animationDisabled);
    return () => root.removeAttribute(attribute);
  }, [isHosted, animationDisabled]);

  const state = useMemo(() => ({ animationDisabled }), [animationDisabled]);
  return <AnimationState value={state}>{children}</AnimationState>;
}

/** For motion that no style sheet reaches. */
export function useAppAnimation(): { animationDisabled: boolean } {
  return useContext(AnimationState);
}
