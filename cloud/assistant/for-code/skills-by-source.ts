import type { Skill } from '../answer.ts';
import { takeBriefWish, tryCards, tryNarrative } from './brief-skills.ts';
import { prepareMeeting } from './prepare-meeting.ts';
import { proposeEventActions } from './propose-event-actions.ts';
import { summarizeChanges } from './summarize-changes.ts';
import { tellWeather } from './tell-weather.ts';

/**
 * Questions that features ask by themselves: by their names, what answers them, mostly in JSON. Prompts of
 * features are long, and any other skill would find something in them to talk about.
 */
export const skillsBySource: ReadonlyMap<string, Skill> = new Map([
  ['corvane_calendar_prep', prepareMeeting],
  ['calendar_dynamic_actions', proposeEventActions],
  ['daily-brief', tryCards],
  ['daily-summary-narrative', tryNarrative],
  ['daily-summary-weather', tellWeather],
  ['daily-brief-tune', takeBriefWish],
  ['document_versions', summarizeChanges],
]);
