/*
 * Throws coins at a set clock with a set order of random numbers and compares the results, written
 * as one letter per observation, with what each kind of limit must give. The state that one
 * observation returns goes into the next, as a caller would do it. Each coin also goes to its
 * stored form and back.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { CoinLimit, StickyCoin } from './record-request.ts';
import {
  APIv2CoinToProtobufCoin,
  newCoinState,
  observeCoin,
  protobufCoinToAPIv2Coin,
} from './sticky-coin.ts';

afterEach(() => vi.useRealTimers());

/** Observes the coin once a second; throws give true and false in turn. */
function observe(coin: StickyCoin, times: number) {
  vi.useFakeTimers({ toFake: ['Date'], now: 1_700_000_000_500 });
  let throws = 0;
  let state = newCoinState();
  const results = Array.from({ length: times }, () => {
    // The counter moves on only when a coin is really thrown, so a held result uses up no number:
    // with a limit of 3 results the throws fall on observations 1, 4 and 7 and give T, f, T.
    const observed = observeCoin(() => (throws++ % 2 ? 0.9 : 0.1), coin, state);
    state = observed.nextState;
    vi.advanceTimersByTime(1000);
    return observed.result ? 'T' : 'f';
  });
  return { results: results.join(''), checked: state.numTimesChecked };
}

test.each<[CoinLimit, string]>([
  [{ '.tag': 'independent' }, 'TfTfTfTf'],
  [{ '.tag': 'permanent' }, 'TTTTTTTT'],
  [{ '.tag': 'n_results', n_results: 3 }, 'TTTfffTT'],
  [{ '.tag': 'n_results', n_results: 0 }, 'ffffffff'],
  // The part of the second in which it was thrown doesn't count.
  [{ '.tag': 'n_seconds', n_seconds: 2.5 }, 'TTTfffTT'],
])('%o', (limit, results) => {
  const coin = { fraction: 0.5, stickiness: { limit } };
  // Held results count as checks too, hence 8 with every limit.
  expect(observe(coin, 8)).toEqual({ results, checked: 8 });
  expect(protobufCoinToAPIv2Coin(APIv2CoinToProtobufCoin(coin))).toEqual(coin);
});

test('a coin without a fraction is never true, one without a limit is none', () => {
  expect(observe({ stickiness: { limit: { '.tag': 'independent' } } }, 3).results).toBe('fff');
  expect(observe({ fraction: 1 }, 3)).toEqual({ results: 'fff', checked: 0 });
  // @ts-expect-error Newer clouds may send it.
  const unknown: CoinLimit = { '.tag': 'n_moons' };
  const coin = { fraction: 1, stickiness: { limit: unknown } };
  expect(observe(coin, 3)).toEqual({ results: 'fff', checked: 0 });
  // The unknown limit is lost on the way, the fraction stays.
  expect(protobufCoinToAPIv2Coin(APIv2CoinToProtobufCoin(coin))).toEqual({ fraction: 1 });
});
