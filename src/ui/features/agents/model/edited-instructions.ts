import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { sleep } from '#runtime/sleep.ts';
import { mergeLines } from '#runtime/text/merge-lines.ts';
import type { BuildChatTurn } from '#services/agentic-apps/contract.ts';

const log = tagged('agent-builder');

/** Milliseconds between two looks at what somebody else is having built. */
const lookPaceMs = 1000;
/** Looks after which the cloud has forgotten to say that it is done. The user's own turn mustn't hang on that. */
const mostLooks = 10 * 60;

export interface PageTurn extends BuildChatTurn {
  /** The newest version that the user knew. Only for instructions that were written by hand. */
  knownVersionId?: string | undefined;
}

/**
 * Instructions that were written by hand take the place of all others: what colleagues have changed since the
 * user last looked comes along.
 */
export async function keepChangesOfOthers({
  knownVersionId,
  ...turn
}: PageTurn): Promise<BuildChatTurn> {
  if (!knownVersionId) return turn;
  try {
    return await mergeWithNewest(turn, knownVersionId);
  } catch (error) {
    // With the cloud away the turn fails as well, and says so. Else the other version is still there.
    log.errorLocal("The newest instructions of an agent can't be read", error);
    return turn;
  }
}

async function mergeWithNewest(
  turn: BuildChatTurn,
  knownVersionId: string,
): Promise<BuildChatTurn> {
  const agents = getp('agentic-apps');
  const { appId, input } = turn;
  for (let looks = 0; looks < mostLooks; looks += 1) {
    const { isBuilding } = await agents.getBuildAppConversationHistory(appId);
    if (!isBuilding) break;
    await sleep(lookPaceMs);
  }
  const [newest] = await agents.listAppVersions(appId);
  if (!newest || newest.versionId === knownVersionId) return turn;
  const [known, current] = await Promise.all(
    [knownVersionId, newest.versionId].map((id) => agents.getAppVersion(id, true)),
  );
  if (!known?.enrichedPrompt || !current?.enrichedPrompt) return turn;
  return { ...turn, input: mergeLines(known.enrichedPrompt, input, current.enrichedPrompt) };
}
