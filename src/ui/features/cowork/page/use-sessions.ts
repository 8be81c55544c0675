import { getDefaultStore, useAtomValue } from 'jotai';
import { useCallback, useEffect, useState } from 'react';
import { t } from '#i18n/i18n.ts';
import { get, getp } from '#mesh/services.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { askBeforeDeletion } from '#ui/page/ask-before-deletion.tsx';
import { followed } from '#ui/page/followed.ts';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { fieldOfSession } from '../prompt/keep-prompt.ts';
import { simulateFailure } from './developer-switches.ts';
import { noteFailure, tellFailure } from './report.ts';

const sessionsAtom = followed(() => get('cowork-agent').sessionObserve());
const none: readonly CoworkSession[] = [];

/** The user's sessions, newest first, and whether they have been read. */
export function useSessions() {
  const sessions = useAtomValue(sessionsAtom) ?? none;
  const [status, setStatus] = useState<'loading' | 'ready' | 'failed'>('loading');
  const [attempt, setAttempt] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt reads them
  useEffect(() => {
    let isStale = false;
    setStatus('loading');
    readSessions().then(
      () => isStale || setStatus('ready'),
      (error: unknown) => {
        noteFailure('Failed to load sessions', error);
        if (!isStale) setStatus('failed');
      },
    );
    return () => {
      isStale = true;
    };
  }, [attempt]);
  const retry = useCallback(() => setAttempt((count) => count + 1), []);
  useWhenCloudIsBack(status === 'failed' ? retry : undefined);
  useEffect(() => {
    // The user may come from another device, with a new session there.
    window.addEventListener('focus', lookForSessions);
    return () => window.removeEventListener('focus', lookForSessions);
  }, []);
  return { sessions, status, retry };
}

/**
 * An address may name a session that was made a moment ago, perhaps on another device: it is looked for again.
 *
 * @param onMissing when there is none, or no longer.
 */
export function useUnlistedSession(id: string | undefined, onMissing: () => void): void {
  const leave = useStableCallback(onMissing);
  const [attempt, setAttempt] = useState(0);
  const [hasFailed, setHasFailed] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt looks for it
  useEffect(() => {
    if (!id) return undefined;
    let isStale = false;
    setHasFailed(false);
    isThere(id).then(
      (isFound) => isStale || isFound || leave(),
      () => isStale || setHasFailed(true),
    );
    return () => {
      isStale = true;
    };
  }, [id, leave, attempt]);
  const lookAgain = useCallback(() => setAttempt((count) => count + 1), []);
  useWhenCloudIsBack(hasFailed ? lookAgain : undefined);
}

/** Fails when the cloud can't be asked: then the session may well be there. */
async function isThere(id: string): Promise<boolean> {
  const agent = getp('cowork-agent');
  try {
    await agent.sessionEnsure(id);
    return true;
  } catch {
    return (await agent.sessionGetAll()).some((session) => session.id === id);
  }
}

/** Sessions that the user has deleted in this window. They know. */
const removedIds = new Set<string>();

/** Tells of a session that was deleted while it was open, and returns what the user was writing there. */
export function leaveDeletedSession(id: string, returnText: (text: string) => void): void {
  const store = getDefaultStore();
  const textAtom = unsentTextAtom(fieldOfSession(id));
  const text = store.get(textAtom);
  store.set(textAtom, '');
  if (text) returnText(text);
  if (!removedIds.has(id)) showSnackbar({ title: t('cowork_session_deleted') });
}

async function readSessions(): Promise<void> {
  simulateFailure('sessionList');
  await getp('cowork-agent').sessionGetAll();
}

/** Reads the list again, which changes what is shown of sessions. */
export function lookForSessions(): void {
  readSessions().catch((error: unknown) => noteFailure('Failed to load sessions', error));
}

/** Asks the user first. A session that the cloud doesn't delete comes back. */
export function removeSession({ id }: CoworkSession): void {
  const question = {
    title: t('cowork_remove_session_title'),
    description: t('cowork_remove_session_body'),
  };
  askBeforeDeletion(question, () => {
    removedIds.add(id);
    getp('cowork-agent')
      .sessionRemove(id)
      .catch((error: unknown) => tellFailure('cowork_remove_session_failed', error));
  });
}
