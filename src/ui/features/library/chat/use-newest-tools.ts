import { useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('library/newest-tools');
/** Milliseconds between two looks at the cloud, which sends all templates and tones with each. */
const restMs = 15_000;

/**
 * Lists follow colleagues when the window gets the focus. But who chooses a template and is on the phone then doesn't
 * leave it for long, and their letter is to have the terms of now. So there is a look while they type what it is about.
 */
export function useNewestTools(isBeginning: boolean): void {
  useEffect(() => {
    if (!isBeginning) return;
    let lastLookMs = Number.NEGATIVE_INFINITY;
    const look = () => {
      if (performance.now() - lastLookMs < restMs) return;
      lastLookMs = performance.now();
      const service = getp('compose');
      Promise.all([service.syncAssistTemplates(), service.syncComposeVoices()]).catch(
        (error: unknown) => log.warnRemoteNoPii('Templates and tones may be old', error),
      );
    };
    document.addEventListener('input', look);
    return () => document.removeEventListener('input', look);
  }, [isBeginning]);
}
