import { create } from '@bufbuild/protobuf';
import { timestampFromMs } from '@bufbuild/protobuf/wkt';
import {
  type QvornMetricsCacheData_CoinState as CoinState,
  QvornMetricsCacheData_CoinStateSchema as CoinStateSchema,
  type RecordNamespace_StickyBiasedCoinV2 as StoredCoin,
  RecordNamespace_StickyBiasedCoinV2Schema as StoredCoinSchema,
  type RecordNamespace_StickinessV2 as StoredStickiness,
} from '#schemas/metrics-cache.ts';
import type { CoinLimit, StickyCoin } from './record-request.ts';

export type { CoinState };

export function newCoinState(): CoinState {
  return create(CoinStateSchema);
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
  const numTimesChecked = state.numTimesChecked + 1;
  if (!isThrown) return { nextState: { ...state, numTimesChecked }, result: state.lastResult };
  const result = random() < fraction;
  const lastFlipTime = timestampFromMs(now);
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
      return numTimesChecked % limit.n_results === 0;
    case 'n_seconds':
      return nowSeconds - Number(lastFlipTime?.seconds ?? 0) > limit.n_seconds;
    default:
      limit satisfies never;
      return undefined;
  }
}

/** The form in which the coin is kept on disk. */
export function APIv2CoinToProtobufCoin({ fraction = 0, stickiness }: StickyCoin): StoredCoin {
  const limit = stickiness?.limit && toStoredLimit(stickiness.limit);
  return create(StoredCoinSchema, { fraction, ...(limit && { stickiness: { limit } }) });
}

export function protobufCoinToAPIv2Coin({ fraction, stickiness }: StoredCoin): StickyCoin {
  const limit = stickiness && fromStoredLimit(stickiness.limit);
  return { fraction, ...(limit && { stickiness: { limit } }) };
}

function toStoredLimit(limit: CoinLimit) {
  switch (limit['.tag']) {
    case 'independent':
    case 'permanent':
      return { case: limit['.tag'], value: {} };
    case 'n_results':
      return { case: 'nResults' as const, value: limit.n_results };
    case 'n_seconds':
      return { case: 'nSeconds' as const, value: limit.n_seconds };
    default:
      limit satisfies never;
      return undefined;
  }
}

function fromStoredLimit(limit: StoredStickiness['limit']): CoinLimit | undefined {
  switch (limit.case) {
    case 'independent':
    case 'permanent':
      return { '.tag': limit.case };
    case 'nResults':
      return { '.tag': 'n_results', n_results: limit.value };
    case 'nSeconds':
      return { '.tag': 'n_seconds', n_seconds: limit.value };
    default:
      return undefined;
  }
}
