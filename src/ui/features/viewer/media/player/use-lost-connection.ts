import { useEffect, useState } from 'react';
import { findRecording } from '../../queries/find-recording.ts';
import type { PreviewKey } from '../../state/preview-key.ts';
import { keepConnected } from './keep-connected.ts';
import type { Player } from './player.ts';

/** Whether a recording waits for its cloud. It goes on by itself. */
export function useLostConnection(player: Player | undefined, previewKey: PreviewKey): boolean {
  const [isLost, setIsLost] = useState(false);
  useEffect(() => {
    if (!player) return;
    const findAddress = () => findRecording(previewKey);
    return keepConnected(player, { findAddress, onChange: setIsLost });
  }, [player, previewKey]);
  return isLost;
}
