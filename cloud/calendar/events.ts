/*
 * Makes up a user's calendar without storing anything: the entries are computed from the user, the
 * projects and the date. eventsOf walks through the days of a range, and for each day adds
 * whole-day entries and one meeting for each plan that falls on that weekday. Plans hold clock
 * times, which become moments in the user's time zone through TimeZone. What lies outside the
 * range is cut off at the end. There must be no chance in here, or ids and guests would change
 * between two requests.
 */
import { type CloudUser, fullNameOf } from '../sample-team.ts';
import { findPerson, type Person, people } from '../workspace/people.ts';
import {
  meetingPlanOf,
  type Project,
  projects,
  projectsWith,
  teamOf,
} from '../workspace/projects.ts';
import { nextDay, TimeZone } from './time-zone.ts';

/** Times are milliseconds since the epoch; those of whole days are midnights of UTC. */
export interface CalendarEntry {
  /**
   * Made of the user, the day and the plan or title, so asking again gives the same id.
   */
  id: string;
  title: string;
  /** HTML. */
  description: string;
  start: number;
  end: number;
  isAllDay: boolean;
  organizer: Person;
  /**
   * Empty, or with the user as the first.
   */
  guests: readonly Person[];
  /** The same for all events of a series. */
  seriesId?: string;
  location?: string;
  meetingUrl?: string;
  attachments: { title: string; url: string }[];
  updatedAt: number;
}

interface Range {
  start: number;
  end: number;
  /** The user's time zone: their meetings take place by its clocks. */
  timeZone?: string;
}

/** Something that repeats. Minutes count from midnight. */
interface Plan {
  id: string;
  title: string;
  /** 0 is Sunday. */
  weekdays: readonly number[];
  /**
   * By the user's clock: 9 * 60 + 15 is a quarter past nine.
   */
  from: number;
  minutes: number;
  guests: readonly string[];
  about?: Project;
  location?: string;
  isOnline?: boolean;
}

const workdays = [1, 2, 3, 4, 5];

/** What the user's calendar holds: the same whenever and however often it is asked. */
export function eventsOf(user: CloudUser, { start, end, timeZone }: Range): CalendarEntry[] {
  const zone = new TimeZone(timeZone);
  const plans = plansOf(user);
  const events: CalendarEntry[] = [];
  // A day more on both sides, for what began before or stands elsewhere on the calendar.
  const last = nextDay(zone.dayOf(end));
  // Days are ISO dates, which sort as text in the order of time, so <= works on them.
  for (let day = zone.dayOf(start - 24 * 60 * 60_000); day <= last; day = nextDay(day)) {
    // The date alone is read as midnight UTC, so the weekday has to be taken in UTC too. getDay()
    // would be a day off on machines west of it.
    const weekday = new Date(day).getUTCDay();
    events.push(...wholeDaysOf(user, day, weekday));
    for (const plan of plans.filter(({ weekdays }) => weekdays.includes(weekday))) {
      events.push(meetingOn(day, plan, user, zone));
    }
  }
  // What ends exactly at the start of the range, or starts exactly at its end, is out.
  return events
    .filter((event) => event.end > start && event.start < end)
    .sort((one, other) => one.start - other.start || one.end - other.end);
}

function plansOf(user: CloudUser): Plan[] {
  const name = fullNameOf(user);
  const mine = projectsWith(name);
  // A number from 0 to 6 that stays the same for a user and gives different users different
  // colleagues and projects.
  const seed = Number(user.uid) % 7;
  const near = people.filter((person) => person.name !== name);
  // Steps through the others and wraps around: with seed 3, place 1 and ten others, 16 % 10 picks
  // the one at index 6. If there is nobody else, it falls back to the user's own name, which
  // meetingOn then takes out.
  const colleague = (place: number) => near[(seed * 5 + place) % near.length]?.name ?? name;
  return [
    {
      id: 'standup',
      title: 'Stand-up',
      weekdays: workdays,
      from: 9 * 60 + 15,
      minutes: 15,
      guests: [colleague(0), colleague(3), colleague(7)],
      isOnline: true,
    },
    ...(mine.length > 0 ? mine : projects.slice(seed % 4, (seed % 4) + 2)).map((project): Plan => {
      // Whoever is in no project gets two by their seed: seed 6 gives 6 % 4 = 2, so the projects
      // at 2 and 3. A meeting has either a room or a link, never both.
      const { weekday, from, minutes, room } = meetingPlanOf(project);
      return {
        id: project.channel,
        title: project.meeting,
        weekdays: [weekday],
        from,
        minutes,
        guests: teamOf(project),
        about: project,
        isOnline: !room,
        location: room,
      };
    }),
    {
      id: 'one-on-one',
      title: `${user.givenName} and ${colleague(1).split(' ')[0]}`,
      weekdays: [2, 4],
      from: 10 * 60 + 30,
      minutes: 30,
      guests: [colleague(1)],
      isOnline: true,
    },
    {
      id: 'customer',
      title: 'Customer call',
      // Into the focus time, as it happens.
      weekdays: [3],
      from: 14 * 60 + 30,
      minutes: 45,
      guests: [colleague(2), colleague(5)],
      isOnline: true,
    },
    {
      id: 'focus',
      title: 'Focus time',
      weekdays: [1, 3, 5],
      from: 14 * 60,
      minutes: 90,
      guests: [],
    },
    {
      id: 'demo',
      title: 'Demo hour',
      weekdays: workdays,
      from: 16 * 60,
      minutes: 45,
      guests: people.slice(0, 14).map((person) => person.name),
      location: 'Canteen',
      isOnline: true,
    },
    {
      id: 'run',
      title: 'Morning run',
      weekdays: [0, 6],
      from: 10 * 60,
      minutes: 60,
      guests: [colleague(4)],
      location: 'Pier 4',
    },
    { id: 'week', title: 'Plan the week', weekdays: [0], from: 18 * 60, minutes: 30, guests: [] },
  ];
}

function meetingOn(day: string, plan: Plan, user: CloudUser, zone: TimeZone): CalendarEntry {
  const { title, about, location, isOnline } = plan;
  const self = findPerson(fullNameOf(user));
  // The user is taken out here and put first below, so they appear once whether or not the plan
  // names them. With nobody else, the list stays empty, which marks time of one's own.
  const others = plan.guests.map(findPerson).filter(({ email }) => email !== self.email);
  // Has the user in it, so the same project meeting has a different id in each calendar, while its
  // link is shared.
  const seriesId = `${plan.id}-${user.uid}`;
  const id = `${seriesId}-${day}`;
  // The start follows the zone's clocks on that very day, so a meeting keeps its hour when they
  // change. The end is counted from it in elapsed minutes.
  const start = zone.at(day, plan.from);
  return {
    id,
    seriesId,
    title,
    description: about
      ? `<p>${about.goal}</p><ul><li>${about.risks[0]}</li><li>${about.tasks[0]}</li></ul>`
      : `<p>${title}</p>`,
    start,
    end: start + plan.minutes * 60_000,
    isAllDay: false,
    organizer: about ? findPerson(about.lead) : self,
    guests: others.length > 0 ? [self, ...others] : [],
    location,
    // All who come to the meeting of a project find each other.
    meetingUrl: isOnline ? `https://meet.example/${about ? plan.id : seriesId}` : undefined,
    attachments: about
      ? [{ title: `${about.name}: plan`, url: `https://notes.example/${about.channel}/plan` }]
      : [],
    updatedAt: start - 7 * 24 * 60 * 60_000,
  };
}

/** Days out of the office, birthdays and the like. */
function wholeDaysOf(user: CloudUser, day: string, weekday: number): CalendarEntry[] {
  // Days since the epoch. People take turns in a cycle of 19 days, and just days divisible by 3
  // count, so the same birthday returns after 57 days. On day 57 both remainders are 0, which
  // picks the first person. With fewer than 19 people, some places are empty, and the check
  // against the length skips them.
  const number = Math.floor(Date.parse(day) / (24 * 60 * 60_000));
  const birthday = people[number % 19]?.name;
  const titles = [
    ...(weekday === 3 ? ['Office'] : []),
    ...(weekday === 5 ? ['Home'] : []),
    ...(number % 19 < people.length && number % 3 === 0 ? [`${birthday}'s birthday`] : []),
    ...(weekday === 2 ? ['Release week'] : []),
  ];
  const self = findPerson(fullNameOf(user));
  return titles.map((title) => {
    // Midnight UTC whatever the user's time zone, unlike the start of a meeting.
    const start = Date.parse(day);
    // Release week begins on a Tuesday and lasts until the midnight on which Friday begins.
    const days = title === 'Release week' ? 3 : 1;
    return {
      id: `day-${user.uid}-${day}-${title.toLowerCase().replace(/\W+/g, '-')}`,
      title,
      description: '',
      start,
      end: start + days * 24 * 60 * 60_000,
      isAllDay: true,
      organizer: self,
      guests: [],
      attachments: [],
      updatedAt: start - 30 * 24 * 60 * 60_000,
    };
  });
}
