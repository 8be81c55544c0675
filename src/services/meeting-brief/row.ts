/*
 * Registers the brief service for start-up, with the "meeting-briefs" part of the database as its
 * storage.
 */
import type { ServiceRow } from '../start-row.ts';
import { startMeetingBriefService } from './start-meeting-brief-service.ts';

export const meetingBriefRow: ServiceRow = {
  service: 'meeting-brief',
  level: 'nonFatal',
  start: ({ database }) => startMeetingBriefService(database('meeting-briefs')),
};
