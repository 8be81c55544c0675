import type { Observable } from 'rxjs';
import type { MeetingBrief } from '#meeting-model/meeting-brief.ts';
import type { MeetingBriefInput } from '#meeting-model/meeting-brief-input.ts';

/** Keeps the briefs of the user's meetings, by `getCalendarEventKey`, until they sign out. */
export interface MeetingBriefService {
  /** Each brief that is kept from now on, for every window that shows its event. */
  briefUpdates(): Observable<MeetingBriefUpdate>;
  getCachedBrief(eventId: string): Promise<CachedBrief | undefined>;
  /** Answers when it is stored. Its id says which event it is for. */
  cacheBrief(input: MeetingBriefInput, brief: MeetingBrief): Promise<void>;
}

export interface MeetingBriefUpdate {
  eventId: string;
  brief: MeetingBrief;
  /** `meetingFactsKey` of what the brief was made from. */
  madeFrom: string;
}

export interface CachedBrief {
  brief: MeetingBrief;
  /** `meetingFactsKey` of what the brief was made from. Earlier versions of the application didn't keep it. */
  madeFrom?: string | undefined;
  /** Much may have happened since: show it, and make a new one. */
  needsRefresh: boolean;
}

declare module '#mesh/services.ts' {
  interface Services {
    'meeting-brief': MeetingBriefService;
  }
}
