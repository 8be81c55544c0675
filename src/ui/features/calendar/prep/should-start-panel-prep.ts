import type { MeetingPrepState } from './meeting-prep-states.ts';

export interface PanelPrepQuestion extends Pick<MeetingPrepState, 'status' | 'request'> {
  /** What the assistant would be asked for now. */
  expectedRequest: string;
}

/**
 * Whether a panel that opens has a brief made: unless there is one that was made, or is being made, for
 * the event as it is and for what the user wants. One from the store may be old.
 */
export function shouldStartPanelPrep({
  status,
  request,
  expectedRequest,
}: PanelPrepQuestion): boolean {
  return status === 'idle' || status === 'error' || request !== expectedRequest;
}
