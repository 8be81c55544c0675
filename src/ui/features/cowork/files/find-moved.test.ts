/*
 * Checks with a fake request that findMoved goes on from the id to the path only after an answer
 * of not_found.
 */
import { expect, it } from 'vitest';
import { ApiResponseError } from '#api/api-response-error.ts';
import { findMoved } from './find-moved.ts';

const opened = { id: 'id:1', path: '/a.md' };
/**
 * Gives a path back as it is and fails for the id, so the result tells which was asked.
 */
const refuse = (status: number, reason: string) => async (place: string) => {
  if (place !== opened.id) return place;
  const error = { '.tag': 'path', path: { '.tag': reason } };
  throw new ApiResponseError('', status, { error });
};

it('takes what lies in the place of a file only when that is gone', async () => {
  await expect(findMoved(opened, refuse(409, 'not_found'))).resolves.toBe(opened.path);
  // The same status as above: the tag decides, not the 409.
  await expect(findMoved(opened, refuse(409, 'restricted_content'))).rejects.toThrow('409');
  await expect(findMoved(opened, refuse(503, ''))).rejects.toThrow('503');
});
