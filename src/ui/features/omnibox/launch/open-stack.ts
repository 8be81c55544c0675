import type { LaunchContext } from './launch-context.ts';

/** @param sharingId Under which the cloud shares the stack. */
export function openStack(sharingId: string, { navigate }: Pick<LaunchContext, 'navigate'>): void {
  void navigate(`/stacks/${encodeURIComponent(sharingId)}`);
}
