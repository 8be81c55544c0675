import { getp } from '#mesh/services.ts';
import { processName } from './window-kind.ts';

/** How long the page has taken to get here. Nobody waits for it, and losing it costs nothing. */
export function recordTiming(name: string): void {
  getp('pelloc-timing-bus')
    .recordTiming(name, processName, performance.now())
    .catch(() => {});
}
