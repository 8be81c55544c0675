/*
 * Builds each drawer event from the same properties and checks the name and property keys it is
 * recorded under, spelling included.
 */
import { expect, it } from 'vitest';
import { getEventName, getEventProperties } from '#analytics/events/event-record.ts';
import {
  multimediaDrawerActionClickEvent,
  multimediaDrawerCloseEvent,
  multimediaDrawerOpenEvent,
} from './multimedia-drawer-events.ts';

it.each([
  [multimediaDrawerOpenEvent, 'open.vesk_miltimedia_drawer'],
  [multimediaDrawerCloseEvent, 'close.vesk_miltimedia_drawer'],
  [multimediaDrawerActionClickEvent, 'click.vesk_miltimedia_drawer_action_button'],
])('travels under the names that stored events have: %o', (createEvent, name) => {
  const event = createEvent({
    resultUuid: 'r1',
    searchSessionId: undefined,
    miltimediaActionType: 'copy_link',
  });
  expect(getEventName(event)).toBe(name);
  // Keys arrive in snake case; `toEqual` skips undefined values, so the missing session needs no
  // entry here.
  expect(getEventProperties(event)).toEqual({
    result_uuid: 'r1',
    miltimedia_action_type: 'copy_link',
  });
});
