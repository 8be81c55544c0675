/*
 * The published calendar outline in a single blue, with one drawing passed on for both modes.
 */
import outline from 'simple-icons/icons/googlecalendar.svg?raw';
import { brandOutline } from '../drawing/brand-drawings.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const googleCalendar = brandOutline(outline, '#4285f4');

export const [GoogleCalendarBright, GoogleCalendarDark] = createIconPair(
  'GoogleCalendar',
  googleCalendar,
);
