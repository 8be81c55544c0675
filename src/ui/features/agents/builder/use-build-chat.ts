import { useQueryClient } from '@tanstack/react-query';
import { useAtom } from 'jotai';
import { useEffect } from 'react';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { isQuestion } from '#chat-model/last-turn.ts';
import type { BuildSnapshot } from '#services/agentic-apps/contract.ts';
import { drawnCardTypes } from '#ui/features/answers/entry.ts';
import {
  invalidateAgenticAppQueries,
  useAgenticApp,
  useAgenticAppHistory,
  useAgenticAppVersions,
} from '../model/agent-queries.ts';
import {
  buildTurnAtom,
  forgetKnownFailure,
  hasFailed,
  lastBuildTurn,
  runBuildTurn,
} from '../model/build-turns.ts';
import type { PageTurn } from '../model/edited-instructions.ts';

const noMessages: readonly ConversationMessage[] = [];

export interface BuildChat {
  messages: readonly ConversationMessage[];
  isLoading: boolean;
  /** What was said before can't be read. */
  isError: boolean;
  reload: () => void;
  isRunning: boolean;
  /** The number of the version that the last turn has brought, if any. */
  newVersion: number | undefined;
  /** Resolves when the cloud has carried it out. */
  send: (turn: Omit<PageTurn, 'appId'>, displayInput?: string) => Promise<void>;
  /** Asks the last question again. */
  retry: () => void;
}

/** The talk in which an agent is built, also one that goes on in the cloud alone. */
export function useBuildChat(appId: string): BuildChat {
  const [ownTurn, setTurn] = useAtom(buildTurnAtom(appId));
  const history = useAgenticAppHistory(appId);
  const turn = isOvertaken(ownTurn, history.data?.messages) ? undefined : ownTurn;
  const messages = turn?.messages ?? history.data?.messages ?? noMessages;
  useFollowedBuild(appId, turn ? undefined : history.dataUpdatedAt);
  const { refetch } = history;
  useColleaguesTurns(appId, turn?.isStreaming === true, refetch);
  useEffect(() => {
    // Who comes back sees what the cloud has by then. A wish that never got there is only known here.
    void forgetKnownFailure(appId, async () => (await refetch()).data?.messages);
    return () =>
      setTurn((last) => (last && (last.isStreaming || hasFailed(last)) ? last : undefined));
  }, [appId, refetch, setTurn]);
  const send: BuildChat['send'] = (next, displayInput) => {
    if (!turn) setTurn(undefined);
    return runBuildTurn({
      appId,
      flairCapabilities: [...drawnCardTypes],
      priorMessages: [...messages],
      ...(displayInput !== undefined && { displayInput }),
      ...next,
    });
  };
  return {
    messages,
    isLoading: !turn && history.isLoading,
    isError: !turn && history.isError,
    reload: () => void history.refetch(),
    isRunning: turn ? turn.isStreaming : history.data?.isBuilding === true,
    newVersion: turn?.latestVersion?.versionNumber,
    send,
    retry() {
      const last = turn && lastBuildTurn(appId);
      if (last) return void runBuildTurn(last);
      const place = messages.findLastIndex(isQuestion);
      const question = messages[place]?.messageType;
      if (question?.case !== 'userMessage') return;
      const { text, rephrased, attachments } = question.value;
      void runBuildTurn({
        appId,
        flairCapabilities: [...drawnCardTypes],
        priorMessages: messages.slice(0, place),
        input: rephrased || text,
        ...(rephrased && { displayInput: text }),
        attachmentsToAdd: attachments.map((document) => ({ document, role: 'knowledge' })),
      });
    },
  };
}

/** Somebody else has talked to the builder as well: the cloud has both. */
function isOvertaken(
  turn: BuildSnapshot | undefined,
  known: readonly ConversationMessage[] = noMessages,
): boolean {
  return (
    turn !== undefined &&
    !turn.isStreaming &&
    !hasFailed(turn) &&
    known.filter(isQuestion).length > turn.messages.filter(isQuestion).length
  );
}

/**
 * Name, icon and versions come while the cloud builds alone, or have come since this window last looked: with
 * each answer about the talk it asks for them, too.
 */
function useFollowedBuild(appId: string, updatedAt: number | undefined): void {
  const client = useQueryClient();
  useEffect(() => {
    if (!updatedAt) return;
    void invalidateAgenticAppQueries(client, [appId], { includeVersions: true });
  }, [appId, updatedAt, client]);
}

/** What colleagues have built while the page was open comes into the talk as soon as the agent itself tells of it. */
function useColleaguesTurns(appId: string, isBuildingHere: boolean, reload: () => unknown): void {
  const { data: app } = useAgenticApp(appId);
  const { data: versions } = useAgenticAppVersions(appId);
  const isBehind =
    !isBuildingHere &&
    app?.latestVersionId !== undefined &&
    versions?.some(({ versionId }) => versionId === app.latestVersionId) === false;
  useEffect(() => {
    if (isBehind) void reload();
  }, [isBehind, reload]);
}
