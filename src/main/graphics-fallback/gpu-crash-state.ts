import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { HostApp } from '#host/host.ts';
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { userDataFiles } from '#runtime/user-data-files.ts';

export interface GpuCrashes {
  /** Since the last run that stayed up, or since they were long ago. */
  consecutiveCrashes: number;
  /** Milliseconds since 1970; 0 when there was none. */
  lastCrashTimestamp: number;
  /** Stays set: a graphics card that fails this often isn't going to get better. */
  hardwareAccelerationDisabled: boolean;
}

/** Crashes in a row after which the application no longer starts again by itself. */
const restartLimit = 10;

const log = tagged('main/graphics');

/**
 * Counts crashes of the process that draws, across starts of the application. After several in a row
 * the application draws without the graphics card. Files are read and written at once: how to draw
 * has to be decided before the host is ready, and a crash ends this process.
 */
export class GpuCrashState {
  readonly stateFilePath: string;
  state: GpuCrashes;
  readonly #app: Pick<HostApp, 'platform' | 'disableHardwareAcceleration'>;
  #stableTimer: NodeJS.Timeout | undefined;

  constructor(app: Pick<HostApp, 'userDataPath' | 'platform' | 'disableHardwareAcceleration'>) {
    this.#app = app;
    this.stateFilePath = join(app.userDataPath, userDataFiles.gpuCrashes);
    this.state = this.loadState();
  }

  loadState(): GpuCrashes {
    try {
      if (existsSync(this.stateFilePath)) {
        const state = parseState(readFileSync(this.stateFilePath, 'utf8'));
        log.debugLocal('Loaded GPU crash state', state);
        return state;
      }
    } catch (error) {
      log.warnRemoteNoPii('Failed to load GPU crash state', error);
    }
    return { consecutiveCrashes: 0, lastCrashTimestamp: 0, hardwareAccelerationDisabled: false };
  }

  saveState(): void {
    try {
      writeFileSync(this.stateFilePath, JSON.stringify(this.state, null, 2));
      log.debugLocal('Saved GPU crash state');
    } catch (error) {
      log.errorRemoteNoPii('Failed to save GPU crash state', error);
    }
  }

  checkCrashWindow(): void {
    const { lastCrashTimestamp } = this.state;
    const elapsedMs = Date.now() - lastCrashTimestamp;
    if (lastCrashTimestamp <= 0 || elapsedMs <= buildSettings.graphicsCrashWindowMs) return;
    const seconds = Math.round(elapsedMs / 1000);
    log.infoRemoteNoPii(
      `GPU crash window expired (${seconds}s since last crash). Resetting crash counter.`,
    );
    this.#resetCount();
  }

  /** Only before the host is ready. */
  applyWorkarounds(): void {
    this.checkCrashWindow();
    // macOS has no drawing without the graphics card that would be worth using.
    if (this.#app.platform === 'darwin' || !this.state.hardwareAccelerationDisabled) return;
    log.warnRemoteNoPii('Disabling hardware acceleration due to repeated GPU crashes');
    this.#app.disableHardwareAcceleration();
    crashReporterClient.setTag('gpu_mode', 'disabled');
    crashReporterClient.setTag('gpu_degraded_mode', 'true');
  }

  /** Answers whether the application may start again to recover. */
  recordCrash(exitCode: number): boolean {
    const { state } = this;
    const threshold = buildSettings.graphicsCrashThreshold;
    state.consecutiveCrashes += 1;
    state.lastCrashTimestamp = Date.now();
    const count = state.consecutiveCrashes;
    log.errorRemoteNoPii(
      `GPU process crash recorded. Consecutive crashes: ${count}, exitCode: ${exitCode}, platform: ${this.#app.platform}, arch: ${process.arch}, hardwareAccelerationDisabled: ${state.hardwareAccelerationDisabled}`,
    );
    if (count >= threshold) {
      log.warnRemoteNoPii(
        `${count} consecutive GPU crashes. Will disable hardware acceleration on restart.`,
      );
      state.hardwareAccelerationDisabled = true;
    } else {
      log.infoRemoteNoPii(`GPU crash ${count}/${threshold}. Restarting with full sandbox enabled.`);
    }
    this.saveState();
    if (this.#stableTimer) this.markSuccessfulStartup();
    if (count <= restartLimit) return true;
    log.errorRemoteNoPii(`GPU crashed ${count} times. Not restarting again.`);
    return false;
  }

  /**
   * The start has come to its end. The count goes only when nothing crashes for a while after it: a
   * crash soon after each start would otherwise start the application for ever.
   */
  markSuccessfulStartup(): void {
    clearTimeout(this.#stableTimer);
    this.#stableTimer = setTimeout(() => {
      const count = this.state.consecutiveCrashes;
      if (count === 0) return;
      log.infoRemoteNoPii(
        `App started successfully. Resetting consecutive crash counter (was ${count}).`,
      );
      this.#resetCount();
    }, buildSettings.stableRunMs);
    this.#stableTimer.unref();
  }

  #resetCount(): void {
    this.state.consecutiveCrashes = 0;
    this.saveState();
  }
}

/** What isn't as it should be counts as its default. */
function parseState(text: string): GpuCrashes {
  const value: unknown = JSON.parse(text);
  if (!isRecord(value)) throw new TypeError('The state is no record');
  const { consecutiveCrashes, lastCrashTimestamp, hardwareAccelerationDisabled } = value;
  return {
    consecutiveCrashes: toCount(consecutiveCrashes),
    lastCrashTimestamp: toCount(lastCrashTimestamp),
    hardwareAccelerationDisabled: hardwareAccelerationDisabled === true,
  };
}

function toCount(value: unknown): number {
  return typeof value === 'number' && value > 0 ? value : 0;
}
