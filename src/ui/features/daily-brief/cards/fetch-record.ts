import { atom, getDefaultStore } from 'jotai';
import { isRecord } from '#mesh/is-record.ts';
import type { FetchedBrief } from './fetch-cards.ts';

/** How the last fetch went, for the prompt lab. */
export interface BriefFetchDebugInfo {
  rawResponse: string;
  /** How long the fetch took, in milliseconds. */
  latency: { totalMs: number; parseMs: number };
  cardCount: number;
  /** When the answer came, as an ISO time. */
  fetchedAt: string;
}

export interface BriefFetchEvent {
  /** When the answer came, in milliseconds since the epoch. */
  timestamp: number;
  totalMs: number;
  parseMs: number;
  cardCount: number;
}

export const briefFetchDebugInfoAtom = atom<BriefFetchDebugInfo>();

const storageKey = 'dailySummaryFetchEvents';
const mostEvents = 50;

export function recordFetch({ cards, rawResponse, totalMs, parseMs }: FetchedBrief): void {
  const now = new Date();
  const cardCount = cards.length;
  getDefaultStore().set(briefFetchDebugInfoAtom, {
    rawResponse,
    latency: { totalMs, parseMs },
    cardCount,
    fetchedAt: now.toISOString(),
  });
  const event = { timestamp: now.getTime(), totalMs, parseMs, cardCount };
  try {
    const events = [...readFetchEvents(), event].slice(-mostEvents);
    localStorage.setItem(storageKey, JSON.stringify(events));
  } catch {
    // The storage may be full, and nobody needs this.
  }
}

export function readFetchEvents(): BriefFetchEvent[] {
  try {
    const events: unknown = JSON.parse(localStorage.getItem(storageKey) ?? '[]');
    return Array.isArray(events) ? events.filter(isFetchEvent) : [];
  } catch {
    return [];
  }
}

export function clearFetchEvents(): void {
  localStorage.removeItem(storageKey);
}

function isFetchEvent(value: unknown): value is BriefFetchEvent {
  if (!isRecord(value)) return false;
  const { timestamp, totalMs, parseMs, cardCount } = value;
  return [timestamp, totalMs, parseMs, cardCount].every(Number.isFinite);
}
