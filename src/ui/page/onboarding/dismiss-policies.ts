import { isRecord } from '#mesh/is-record.ts';

/** When something that the user has dismissed comes back, and what is kept for that. */
export interface DismissPolicy {
  isDismissed(stored: unknown): boolean | Promise<boolean>;
  /** What to store; false brings it back. */
  dismiss(isDismissed: boolean, stored: unknown): unknown;
}

interface Dismissal {
  /** Milliseconds since the epoch; 0 for never. */
  latestDismissedMs: number;
  dismissedCount: number;
}

export const dismissForGood: DismissPolicy = {
  isDismissed: Boolean,
  dismiss: (isDismissed) => isDismissed,
};

/** Comes back after a time that may grow with each dismissal. */
export class EscalatingDismissPolicy implements DismissPolicy {
  readonly #durationForCount: (dismissedCount: number) => number;

  /** @param durationForCount Milliseconds after so many dismissals. */
  constructor(durationForCount: (dismissedCount: number) => number) {
    this.#durationForCount = durationForCount;
  }

  isDismissed(stored: unknown): boolean {
    // Dismissed when nobody kept the time: that was for good.
    if (stored === true) return true;
    const { latestDismissedMs, dismissedCount } = toDismissal(stored);
    if (dismissedCount === 0) return false;
    return Date.now() < latestDismissedMs + this.#durationForCount(dismissedCount);
  }

  dismiss(isDismissed: boolean, stored: unknown): Dismissal {
    const { dismissedCount } = toDismissal(stored);
    return isDismissed
      ? { latestDismissedMs: Date.now(), dismissedCount: dismissedCount + 1 }
      : { latestDismissedMs: 0, dismissedCount: 0 };
  }
}

const units = { m: 60_000, h: 3_600_000, d: 86_400_000, w: 604_800_000 };

/** Comes back after a time, written as "24h" or "3d". */
export class DurationDismissPolicy extends EscalatingDismissPolicy {
  constructor(duration: string) {
    const ms = toMilliseconds(duration);
    super(() => ms);
  }
}

function toMilliseconds(duration: string): number {
  const [, amount, unit] = /^(\d+)([mhdw])$/.exec(duration) ?? [];
  if (!amount || !unit) throw new Error(`"${duration}" is no duration such as "24h" or "3d"`);
  return Number(amount) * units[unit as keyof typeof units];
}

function toDismissal(stored: unknown): Dismissal {
  const { latestDismissedMs, dismissedCount } = isRecord(stored) ? stored : {};
  return typeof latestDismissedMs === 'number' && typeof dismissedCount === 'number'
    ? { latestDismissedMs, dismissedCount }
    : { latestDismissedMs: 0, dismissedCount: 0 };
}
