/*
 * Measures how long a spinner has been up by looking at the clock every second. Passing a
 * threshold sends a warning to the log and, where there is one, to the crash reporter; once
 * `errorMs` is reached too, it reports a failure, stops and calls `onError`.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('spinner-watchdog');
const TICK_MS = 1000;

/**
 * Tells the makers of a spinner that stays too long, again after each step, and hands over to the
 * caller's error page in the end.
 */
export function useSpinnerWatchdog(
  label: string,
  onError: () => void,
  stepMs = 10_000,
  errorMs = 60_000,
): void {
  // Kept in a ref, so that an effect that starts again goes on from the same start and can't hand
  // over twice.
  const state = useRef({ start: 0, threshold: stepMs, isOver: false });
  // Calls the latest `onError` without making it a dependency, so a new function on each render
  // doesn't restart the interval.
  const handOver = useEffectEvent(onError);
  useEffect(() => {
    const current = state.current;
    if (current.isOver) return;
    current.start ||= Date.now();
    const timer = setInterval(() => {
      const elapsed = Date.now() - current.start;
      if (elapsed < current.threshold) return;
      const text = `Spinner ${label} visible for over threshold ${current.threshold}ms`;
      if (hasCrashReporterClient()) crashReporterClient.captureMessage(text, 'warning');
      log.warnRemoteNoPii(text);
      // `errorMs` is looked at only when a threshold is passed: with steps of 10 s and an end at
      // 15 s, the hand-over comes at 20 s.
      if (elapsed < errorMs) {
        current.threshold += stepMs;
        return;
      }
      clearInterval(timer);
      current.isOver = true;
      const failure = `Spinner ${label} caused error page`;
      log.errorRemoteNoPii(failure);
      if (hasCrashReporterClient()) crashReporterClient.captureMessage(failure, 'error');
      handOver();
    }, TICK_MS);
    return () => clearInterval(timer);
  }, [label, stepMs, errorMs]);
}
