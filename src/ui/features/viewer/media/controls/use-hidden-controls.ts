import { useEffect, useState } from 'react';
import { isFullScreenPreviewAtom } from '../../controls/tools-state.ts';
import {
  controlsFadeAfterMs,
  useUserInteractionTimeout,
} from '../../controls/use-user-interaction.ts';
import { useViewerValue } from '../../state/viewer-store.ts';
import type { Player } from '../player/player.ts';
import { bindPlayerEvents } from '../player/player-events.ts';

/**
 * Attributes of the player's controls. On the whole screen, and where a host wants it, they leave the picture alone
 * while it plays or rests, until somebody moves the mouse or has the keyboard in them.
 */
export function useHiddenControls(player: Player, autohideControls: boolean) {
  const isFloating = useViewerValue(isFullScreenPreviewAtom) || autohideControls;
  const [hasPlayed, setHasPlayed] = useState(false);
  useEffect(() => bindPlayerEvents(player, { play: () => setHasPlayed(true) }, true), [player]);
  const interaction = useUserInteractionTimeout(controlsFadeAfterMs);
  const isHidden = hasPlayed && isFloating && !interaction.isUserInteractingWithElement;
  return {
    'data-floating': isFloating || undefined,
    'data-hidden': isHidden || undefined,
    'aria-hidden': isHidden || undefined,
    onFocus: interaction.handleFocus,
    onBlur: interaction.handleBlur,
  };
}
