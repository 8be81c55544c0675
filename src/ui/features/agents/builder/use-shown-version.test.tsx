/*
 * Plays a user and colleagues who build versions in turn, and checks which version the hook shows
 * after each render. The hook reads its arguments from talk, so goOn has to replace talk before it
 * renders again.
 */
import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { AgenticAppVersion } from '#services/agentic-apps/contract.ts';
import { useShownVersion } from './use-shown-version.ts';

/**
 * Counts down, as the hook takes the first entry for the newest: upTo(3) gives v3, v2, v1.
 */
const upTo = (newest: number) =>
  Array.from({ length: newest }, (_, index) => newest - index).map(
    (versionNumber) => ({ versionId: `v${versionNumber}`, versionNumber }) as AgenticAppVersion,
  );

test('a version that is tried stays when a colleague builds another, until its user does', async () => {
  let talk: { newest: number; lastBuilt?: number } = { newest: 2, lastBuilt: 2 };
  const { result, rerender, act } = await renderHook(() =>
    useShownVersion(upTo(talk.newest), talk.lastBuilt),
  );
  const goOn = (next: typeof talk) => {
    talk = next;
    return rerender();
  };
  const shown = () => result.current.version?.versionNumber;
  await act(() => result.current.keep());
  // What somebody else has built is in the talk: the last turn isn't the user's own any more.
  await goOn({ newest: 3 });
  expect(shown()).toBe(2);
  expect(result.current.isChosen).toBe(false);
  // Version 2 was kept while lastBuilt was 2. Now it is 4, so the hook lets go of it and shows the
  // newest.
  await goOn({ newest: 4, lastBuilt: 4 });
  expect(shown()).toBe(4);
  await goOn({ newest: 5 });
  expect(shown()).toBe(5);

  await act(() => result.current.choose('v1'));
  await goOn({ newest: 6 });
  expect(shown()).toBe(1);
  expect(result.current.isChosen).toBe(true);
});
