/*
 * Checks that turns and mirrorings combine as they look on screen, and that undo and redo walk
 * through the kept states.
 */
import { expect, it } from 'vitest';
import {
  beginHistory,
  changeEdit,
  createInitialEditState,
  flipEdit,
  redoEdit,
  rotateEdit,
  undoEdit,
} from './edit-history.ts';

const initial = createInitialEditState(60);

it('turns and mirrors as the eye sees it', () => {
  const mirrored = flipEdit(initial, 'horizontal');
  // In a mirrored picture a clockwise turn adds 270 instead of 90, so 0 becomes 270.
  expect(rotateEdit(mirrored, true).rotate).toBe(270);
  expect(flipEdit(initial, 'vertical')).toMatchObject({ rotate: 180, horizontalFlip: true });
  const around = [1, 2, 3, 4].reduce((state) => rotateEdit(state, true), initial);
  expect(around).toMatchObject({ rotate: 0, counts: { rotate: 4 } });
});

it('goes back and on, until something else is changed', () => {
  const turned = [1, 2].reduce(
    (history) => changeEdit(history, (state) => rotateEdit(state, true)),
    beginHistory(initial),
  );
  const back = undoEdit(turned);
  expect(back.currentState.rotate).toBe(90);
  expect(redoEdit(back).currentState.rotate).toBe(180);
  const other = changeEdit(back, (state) => flipEdit(state, 'horizontal'));
  // The flip has emptied the redo list, so the very same history comes back. Below, the third undo
  // finds nothing left and changes nothing either.
  expect(redoEdit(other)).toBe(other);
  expect(undoEdit(undoEdit(undoEdit(other))).currentState).toBe(initial);
});
