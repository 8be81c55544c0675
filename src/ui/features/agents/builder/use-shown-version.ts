import { useState } from 'react';
import type { AgenticAppVersion } from '#services/agentic-apps/contract.ts';

export interface ShownVersion {
  /** Undefined until the first one is built. */
  version: AgenticAppVersion | undefined;
  /** An older one, from the list: what is built next begins with it, not with the newest one. */
  isChosen: boolean;
  choose: (versionId: string) => void;
  /** For one that is tried. */
  keep: () => void;
}

/**
 * The newest version, or the one that the user has chosen or tried. That one stays until they have built another:
 * what colleagues build meanwhile neither ends the try nor is published in its place.
 *
 * @param versions the newest one first.
 * @param lastBuilt the number of the last one that the user has had built here.
 */
export function useShownVersion(
  versions: readonly AgenticAppVersion[],
  lastBuilt: number | undefined,
): ShownVersion {
  const [kept, setKept] = useState<{ versionId: string; isChosen: boolean; lastBuilt?: number }>();
  if (kept && lastBuilt !== undefined && lastBuilt !== kept.lastBuilt) setKept(undefined);
  const found = versions.find(({ versionId }) => versionId === kept?.versionId);
  const version = found ?? versions[0];
  const keep = (versionId: string, isChosen: boolean) =>
    setKept({ versionId, isChosen, ...(lastBuilt !== undefined && { lastBuilt }) });
  return {
    version,
    isChosen: found !== undefined && kept?.isChosen === true,
    choose: (versionId) => keep(versionId, versionId !== versions[0]?.versionId),
    keep: () => version && !found && keep(version.versionId, false),
  };
}
