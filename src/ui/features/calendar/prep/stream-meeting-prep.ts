/*
 * Asks the assistant for a brief in the background and turns its snapshots into changes of the
 * preparation's state. Snapshots only carry progress and the latest answer text; that text is
 * parsed once the stream completes, joined with the related documents and, without a tuning
 * prompt, cached. Failure, completion and the returned stop function share one flag, and whichever
 * sets it first silences the others.
 */
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { type MeetingBrief, parseMeetingBrief } from '#meeting-model/meeting-brief.ts';
import { toMeetingBriefInput } from '#meeting-model/meeting-brief-input.ts';
import { buildEventPrepPrompt } from '#meeting-model/meeting-prep-prompt.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ConversationSnapshot } from '#services/hvk-api/contract.ts';
import { askInBackground, lastAnswerText } from '#ui/page/assistant/ask-in-background.ts';
import { readJsonIn } from '#ui/page/assistant/json-in.ts';
import { failedPrep, type PrepStateChange } from './meeting-prep-states.ts';
import { fetchMeetingRelatedDocs } from './related-docs.ts';

const log = tagged('meeting-prep');

export interface MeetingPrepRun {
  event: CalendarEvent;
  /** What the user wants otherwise. The next one may not share it: such a brief isn't stored. */
  tuningPrompt: string;
  update: (change: PrepStateChange) => void;
  /** Shows nothing of the run: its brief comes by way of the cache. */
  isBackground?: boolean;
}

/** Has the assistant write a brief. Answers what stops it: nothing changes after that. */
export function streamMeetingPrep({
  event,
  tuningPrompt,
  update,
  isBackground = false,
}: MeetingPrepRun): () => void {
  const input = toMeetingBriefInput(event);
  // Begun before the assistant is asked and awaited only in finish, so the documents load while
  // the answer is being written.
  const relatedDocs = fetchMeetingRelatedDocs(input);
  let isOver = false;
  let answer: string | undefined;

  const fail = (reason: string, error?: unknown) => {
    if (isOver) return;
    isOver = true;
    log.errorRemoteNoPii(isBackground ? 'Background refresh failed' : reason, error);
    // A background run only logs its failure, so the brief already on view isn't replaced by an
    // error.
    if (isBackground) return;
    update(failedPrep());
  };
  const finish = async () => {
    const brief = answer === undefined ? undefined : readBrief(answer);
    if (!brief) return fail('The assistant gave no brief');
    const complete = { ...brief, relatedDocs: await relatedDocs };
    // Checked after the await, since the run may have been stopped while the documents were
    // loading. The brief is then neither shown nor cached.
    if (isOver) return;
    isOver = true;
    if (!isBackground) update({ status: 'done', briefData: complete, progressMessage: undefined });
    if (tuningPrompt.trim()) return;
    getp('meeting-brief')
      .cacheBrief(input, complete)
      .catch((error: unknown) => log.warnRemoteNoPii('Failed to write brief to cache', error));
  };

  const following = askInBackground({
    prompt: buildEventPrepPrompt(event, tuningPrompt),
    source: 'corvane_calendar_prep',
    agentIds: ['vesk_chat_react'],
  }).subscribe({
    next(snapshot) {
      if ('error' in snapshot) return fail('The assistant failed', snapshot.error);
      // A snapshot that yields no answer text leaves the former one in place, so finish has the
      // last text that was seen.
      answer = lastAnswerText(snapshot) ?? answer;
      if (isBackground) return;
      const progressMessage = progressOf(snapshot);
      const hasBegun = answer !== undefined || progressMessage !== undefined;
      // Until there is an answer or a progress message, the spread adds no status and the change
      // leaves that key out.
      update({ ...(hasBegun && { status: 'streaming' }), progressMessage });
    },
    error: (error: unknown) => fail('The assistant can’t be reached', error),
    complete: () => void finish(),
  });
  return () => {
    isOver = true;
    following.unsubscribe();
  };
}

/**
 * Unreadable JSON and a brief that doesn't parse both end as undefined, which finish reports as a
 * failure.
 */
function readBrief(answer: string): MeetingBrief | undefined {
  try {
    return parseMeetingBrief(readJsonIn(answer));
  } catch {
    return undefined;
  }
}

function progressOf({ progressUpdates }: ConversationSnapshot): string | undefined {
  // With no updates both texts default to empty and the result is undefined. A blank description
  // gives way to the message.
  const { description = '', message = '' } = progressUpdates.at(-1) ?? {};
  return description.trim() || message.trim() || undefined;
}
