import { useEffect, useRef, useState } from 'react';
import { withFileContextHeader } from '#chat-model/cowork/file-context.ts';
import { t } from '#i18n/i18n.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import type { PromptSubmission } from '../prompt/submission.ts';
import type { CoworkLink } from './cowork-link.ts';

export interface LinkedActionOptions {
  link: CoworkLink;
  /** Changes each time somebody follows a link. */
  linkKey: string;
  /** The user knows who will see what the agent does. */
  mayStart: boolean;
  /** Takes the action from the address: going back must not send it again. */
  forgetAction: () => void;
  onStart: (submission: PromptSubmission, folder: string | undefined) => Promise<boolean>;
  /** Gets the prompt back when it couldn't be sent. */
  onReturn: (text: string) => void;
}

/** Sends the prompt that a link brings, once. Whether one is on its way. */
export function useLinkedAction({
  link,
  linkKey,
  mayStart,
  forgetAction,
  onStart,
  onReturn,
}: LinkedActionOptions): boolean {
  const sentKey = useRef<string>(undefined);
  const [isSending, setIsSending] = useState(false);
  const start = useStableCallback(async () => {
    const { actionKey, file, folder, mode = 'plan' } = link;
    if (!actionKey || sentKey.current === linkKey) return;
    sentKey.current = linkKey;
    setIsSending(true);
    forgetAction();
    const text = t(actionKey);
    if (!(await onStart({ prompt: withFileContextHeader(text, file), mode }, folder))) {
      onReturn(text);
    }
    setIsSending(false);
  });
  const mustStart = link.actionKey !== undefined && mayStart;
  useEffect(() => {
    if (mustStart) void start();
  }, [mustStart, start]);
  return isSending || mustStart;
}
