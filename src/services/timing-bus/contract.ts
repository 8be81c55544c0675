export type TimedProcess = 'main' | 'renderer' | 'renderer-launcher';

/** Collects how long starts and window openings take. Times are monotonic milliseconds. */
export interface TimingBusService {
  markStartupFinished(process: TimedProcess, milliseconds: number): void;
  recordSystemUptime(): void;
  markWindowShowStart(process: TimedProcess, time: number): void;
  markWindowShowFinished(process: TimedProcess, time: number): void;
  recordTiming(name: string, process: TimedProcess, milliseconds: number): void;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-timing-bus': TimingBusService;
  }
}
