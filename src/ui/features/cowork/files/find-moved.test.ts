import { expect, it } from 'vitest';
import { ApiResponseError } from '#api/api-response-error.ts';
import { findMoved } from './find-moved.ts';

const opened = { id: 'id:1', path: '/a.md' };
const answerWith = (status: number) => async (place: string) => {
  if (place === opened.id) throw new ApiResponseError('', status, {});
  return place;
};

it('takes what lies in the place of a file only when that is gone, not when the cloud is', async () => {
  await expect(findMoved(opened, answerWith(409))).resolves.toBe(opened.path);
  await expect(findMoved(opened, answerWith(503))).rejects.toThrow('503');
});
