/*
 * Tells which meetings are in the user's calendar, for a day, a period or a subject. The question
 * is first tested by two patterns, one for what it must ask and one for what it must not. Then its
 * date and its remaining words become a filter over the events, which runs a second time without a
 * period when the first has nothing left. The chosen events are turned into documents, so that
 * cite can number them like other sources.
 */
import { create } from '@bufbuild/protobuf';
import { type DocumentInfo, DocumentInfoSchema } from '#schemas/conversation.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import { eventToHit } from '../../calendar/calendar-part.ts';
import { type CalendarEntry, eventsOf } from '../../calendar/events.ts';
import type { Period } from '../../search/query-parts.ts';
import { people } from '../../workspace/people.ts';
import type { Skill } from '../answer.ts';
import { findDate, toCome } from '../find-date.ts';
import { cite } from '../find-passages.ts';
import { readQuestion } from '../read-question.ts';
import { tellDay, tellHour } from '../tell-time.ts';
import { speaksOf, wordsOf } from '../words.ts';
import { hasCalendar, noCalendar } from '../work/around-meetings.ts';

const day = 24 * 60 * 60_000;
const mostMeetings = 6;

const asksForMeetings =
  /\b(?:when|next|my|any|which|do i|today|tomorrow|week)\b.*\b(?:meetings?|meet|calls?|calendar|appointments?|agenda)\b|\b(?:meetings?|calendar|agenda)\b.*\b(?:today|tomorrow|week|\w*day)\b|\bam i free\b|\bwhat(?:[’']s| is) (?:happening|on|up) (?:today|tomorrow)\b/i;
/** Questions for what was said in a meeting, or will be. Other skills answer them. */
const asksForContents =
  /\b(?:agenda|brief|documents?|last|open|prepare|themes|decided?|notes?|discuss\w*|said|say|talked?|summar\w*|write|schedule a)\b|\bwho\b.*\bmeetings?\b/i;

/** What is in the user's calendar. */
export const tellMeetings: Skill = (question, context) => {
  const { timeZone, message } = question;
  const date = findDate(question.text, timeZone);
  // Replaces the date with neutral words, so that its parts are not taken for the subject.
  // “Meetings on 14 May” becomes “Meetings on that day”, which still matches the pattern through
  // “day”.
  const text = date ? question.text.replace(date.said, 'that day') : question.text;
  const isAsked = asksForMeetings.test(text) && !asksForContents.test(text);
  if (!isAsked || message.attachments.length > 0) return undefined;
  // Checked only once the question is known to be about meetings; otherwise a missing calendar
  // would answer unrelated questions.
  if (!hasCalendar(context)) return noCalendar;
  const { period, words, topic } = readQuestion({ ...question, text });
  const now = Date.now();
  // An explicit date goes before a period such as a week.
  const asked = date?.day ?? (period && toCome(period, now));
  // "When do we meet about it?"
  const subject = topic ? wordsOf(topic.name) : words;
  // Words about the calendar itself and bare numbers say nothing about the subject. As each
  // remaining word must fit, leaving them in would exclude meetings that do not contain them.
  const about = [...subject].filter((word) => !calendarWords.has(word) && !/^\d+$/.test(word));
  const find = (period: Period | undefined) => {
    // The range does not begin before now, even if the period did. Without a period it covers the
    // next 14 days.
    const start = Math.max(now, period?.start ?? now);
    const range = { start, end: period?.end ?? now + 14 * day, timeZone };
    return eventsOf(context.user, range).filter((event) => {
      const { isAllDay, title, description, attachments, guests } = event;
      // The user is left out, as their own name would otherwise fit every meeting that lists them
      // as a guest.
      const others = guests.filter(({ email }) => email !== context.user.email);
      const names = [...attachments.map((one) => one.title), ...others.map(({ name }) => name)];
      const told = wordsOf([title, description, ...names].join(' '));
      // A customer call is no call with Callum.
      const fits = (word: string) =>
        namesOfPeople.has(word) ? told.has(word) : speaksOf(told, word);
      // All words must fit, not just one. Without any, each event that does not last all day
      // passes.
      return !isAllDay && about.every(fits);
    });
  };
  const inPeriod = find(asked);
  // On a Saturday, nothing is left of the week.
  const isOver = inPeriod.length === 0 && asked !== undefined && about.length === 0;
  // The wider search is used only if no subject was given. Who asks for a meeting with Maya today
  // should hear that there is none, not get unrelated ones.
  const events = isOver ? find(undefined) : inPeriod;
  // “Next meeting” asks for one, but “next week” and “next Friday” are periods, which the
  // lookahead excludes.
  const isForOne = /\b(?:when is|next)\b(?! (?:week|\w+day))/i.test(text);
  const shown = events.slice(0, isForOne ? 1 : isOver ? 3 : mostMeetings);
  const when = asked ? ` ${asked.name}` : ' in the next two weeks';
  if (shown.length === 0) {
    const followUps = ['When is my next meeting?', 'What needs my attention today?'];
    const nothing = `There is no such meeting in your calendar${when}.`;
    return { text: nothing, isRefusal: true, followUps };
  }
  // Stands in the same order as the shown events, because tell finds the passage of an event by
  // its position.
  const passages = shown.map((event) => ({ document: toDocument(event), text: '' }));
  const { cited, indexOf } = cite(passages);
  const tell = (event: CalendarEntry, place: number) => {
    const { title, start, end, guests, location } = event;
    const others = guests.filter(({ email }) => email !== context.user.email);
    const [first, second, ...more] = others.map(({ name }) => name);
    // Two names and a count at most: four other guests become “Maya, Oliver and 2 more”. The
    // filter removes missing names and the false of an empty rest.
    const names = [first, second, more.length > 0 && `${more.length} more`].filter(Boolean);
    const time = `${tellDay(start, timeZone)}, ${tellHour(start, timeZone)} to ${tellHour(end, timeZone)}`;
    // Turns the last comma into “and”.
    const company =
      names.length > 0 ? `, with ${names.join(', ').replace(/, ([^,]+)$/, ' and $1')}` : '';
    const passage = passages[place] ?? { document: toDocument(event), text: '' };
    return `**${title}** ${time}${location ? `, ${location}` : ''}${company} [${indexOf(passage)}]`;
  };
  const [only] = shown;
  // With nine events and six shown, three are left. After the wider search nothing is counted,
  // since those events lie outside the period asked for.
  const left = isOver ? 0 : events.length - shown.length;
  const opening = isOver
    ? `You have no more meetings${when}. These are your next ones:`
    : `This is in your calendar${when}:`;
  return {
    text:
      shown.length === 1 && only
        ? tell(only, 0)
        : [
            opening,
            shown.map((event, place) => `- ${tell(event, place)}`).join('\n'),
            ...(left > 0 ? [`And ${left} more.`] : []),
          ].join('\n\n'),
    cited,
    followUps: ['What did I miss since yesterday?', 'What are my tasks?'],
  };
};

/**
 * Names are compared as whole words, other words more loosely by speaksOf. The set is built once,
 * when the module loads.
 */
const namesOfPeople = wordsOf(people.map(({ name }) => name).join(' '));

/** They say that it is about the calendar, or at what time of a day. */
const calendarWords = wordsOf(
  'meeting meet call calendar appointment agenda free busy happening morning noon afternoon evening clock day',
);

/**
 * The time of the last change is set after the spread, so that it replaces whatever the hit
 * brings, as the bigint that the schema expects.
 */
function toDocument(event: CalendarEntry): DocumentInfo {
  return create(DocumentInfoSchema, {
    ...fromTaggedJson(DocumentInfoSchema, eventToHit(event)),
    lastUpdatedMs: BigInt(event.updatedAt),
  });
}
