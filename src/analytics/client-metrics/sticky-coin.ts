/*
 * Decides whether a coin that holds its result for a while is true now, and converts such coins to
 * and from their stored form. An observation first asks whether the limit calls for a new throw,
 * then either throws or repeats the last result. Nothing is kept here: the state comes in and goes
 * out with each call, and a caller that drops the new one would see the same throw fall due again.
 */
import type { CoinLimit, StickyCoin } from './record-request.ts';
import type { CoinState, StoredCoin } from './stored-configuration.ts';

export function newCoinState(): CoinState {
  return { lastFlipTime: undefined, lastResult: false, numTimesChecked: 0 };
}

/** What the coin says now. The caller keeps `nextState` for the next time. */
export function observeCoin(
  random: () => number,
  { fraction = 0, stickiness }: StickyCoin,
  state: CoinState,
): { nextState: CoinState; result: boolean } {
  const limit = stickiness?.limit;
  const now = Date.now();
  const isThrown = limit && needsThrow(limit, state, now / 1000);
  // No coin, or one of a kind that only newer clients know.
  if (isThrown === undefined) return { nextState: state, result: false };
  // Held results count as well, since limits by number of results are measured in observations,
  // not throws.
  const numTimesChecked = state.numTimesChecked + 1;
  if (!isThrown) return { nextState: { ...state, numTimesChecked }, result: state.lastResult };
  // With random numbers from 0 up to but not including 1, a fraction of 0 is never true and 1
  // always is.
  const result = random() < fraction;
  // `BigInt` refuses numbers with a fraction, so the seconds are rounded down first; the 500 ms
  // left of a time become 500,000,000 nanos.
  const lastFlipTime = { seconds: BigInt(Math.floor(now / 1000)), nanos: (now % 1000) * 1e6 };
  return {
    nextState: { ...state, lastFlipTime, lastResult: result, numTimesChecked },
    result,
  };
}

function needsThrow(
  limit: CoinLimit,
  { numTimesChecked, lastFlipTime }: CoinState,
  nowSeconds: number,
): boolean | undefined {
  switch (limit['.tag']) {
    case 'independent':
      return true;
    case 'permanent':
      return numTimesChecked === 0;
    case 'n_results':
      // With 3 the throws come at counts 0, 3 and 6. With 0 the remainder is `NaN`, so the coin is
      // never thrown and keeps its initial false.
      return numTimesChecked % limit.n_results === 0;
    case 'n_seconds':
      // Without an earlier throw the difference is the whole time since 1970, which exceeds any
      // ordinary limit.
      return nowSeconds - Number(lastFlipTime?.seconds ?? 0) > limit.n_seconds;
    default:
      // Stops compiling once `CoinLimit` gets a tag without a case above.
      limit satisfies never;
      return undefined;
  }
}

/** The form in which the coin is kept on disk. */
export function APIv2CoinToProtobufCoin({ fraction = 0, stickiness }: StickyCoin): StoredCoin {
  return { fraction, stickiness: stickiness?.limit && toStoredLimit(stickiness.limit) };
}

export function protobufCoinToAPIv2Coin({ fraction, stickiness }: StoredCoin): StickyCoin {
  const limit = stickiness && fromStoredLimit(stickiness);
  return { fraction, ...(limit && { stickiness: { limit } }) };
}

type StoredLimit = NonNullable<StoredCoin['stickiness']>;

function toStoredLimit(limit: CoinLimit): StoredLimit | undefined {
  const none = {
    independent: undefined,
    permanent: undefined,
    nResults: undefined,
    nSeconds: undefined,
  };
  switch (limit['.tag']) {
    case 'independent':
    case 'permanent':
      // Works because these two tags are also the names of their stored fields.
      return { ...none, [limit['.tag']]: {} };
    case 'n_results':
      return { ...none, nResults: limit.n_results };
    case 'n_seconds':
      return { ...none, nSeconds: limit.n_seconds };
    default:
      limit satisfies never;
      return undefined;
  }
}

function fromStoredLimit(limit: StoredLimit): CoinLimit | undefined {
  const { independent, permanent, nResults, nSeconds } = limit;
  if (independent) return { '.tag': 'independent' };
  if (permanent) return { '.tag': 'permanent' };
  // Compared with undefined because 0 is a limit of its own and must survive.
  if (nResults !== undefined) return { '.tag': 'n_results', n_results: nResults };
  return nSeconds === undefined ? undefined : { '.tag': 'n_seconds', n_seconds: nSeconds };
}
