/*
 * Covers two pure functions: which person is named beside a result, and in what order the
 * attendees of an event come.
 */
import { expect, it } from 'vitest';
import { orderAttendees } from './order-attendees.ts';
import { pickResultPerson, type ResultPeople } from './result-person.ts';

const ann = { displayName: 'Ann', email: 'ann@example.com' };
const ben = { displayName: 'Ben', email: 'ben@example.com' };
/**
 * Has no display name; an email alone is enough to be chosen.
 */
const cem = { email: 'cem@example.com' };

// In the filter case Ben wins over the sender, who ranks higher, and his address matches despite
// its capital letter.
it.each<[string, ResultPeople, string | undefined]>([
  ['who sent it before who changed it', { sender: ann, lastModifier: ben }, 'result_sent_by'],
  ['whom it is assigned to first', { assignedTo: cem, sender: ann }, 'result_assigned_to'],
  ['nobody without a name', { sender: {}, creator: ben }, 'result_created_by'],
  [
    'the one that the search asks for',
    {
      sender: ann,
      filteredModifier: { author: ben, modifiedAtMs: 1 },
      activeFilters: [{ id: 'b', type: 'person', parameters: { email: 'Ben@example.com' } }],
    },
    'result_updated_by',
  ],
  ['nobody', {}, undefined],
])('names %s', (_, people, key) => {
  expect(pickResultPerson(people)?.i18nKey).toBe(key);
});

it('the creator comes first, then faces, then names', () => {
  const creator = { email: 'ann@example.com', display_name: 'Ann Q.' };
  const annWithoutName = { email: 'ann@example.com' };
  const named = { display_name: 'Ben' };
  const pictured = { email: 'cem@example.com', profile_image_url: 'https://a.example/cem' };
  const attendees = [{}, annWithoutName, named, pictured];
  // The empty record is dropped. Ann's bare record matches the creator by email, and the creator's
  // fuller one takes its place in front.
  expect(orderAttendees(creator, attendees)).toEqual([creator, pictured, named]);
  expect(orderAttendees({}, attendees)).toEqual([pictured, named, annWithoutName]);
  // Another person with the same name.
  const other = { email: 'eve@example.com', display_name: 'Ann Q.' };
  // The names agree but the emails don't, so the creator isn't among the attendees and isn't
  // added.
  expect(orderAttendees(creator, [pictured, other], 1)).toEqual([pictured]);
});
