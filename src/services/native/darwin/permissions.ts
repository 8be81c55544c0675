/*
 * Finds out, and where needed asks, whether the program may read a user folder or use the
 * microphone. Folder access is tested by listing the folder, as the attempt itself makes the
 * system ask. The microphone goes through a script run by osascript, whose printed number is
 * turned into a status. Failures don't reach the callers: they are reported to the log and
 * answered with false or "denied".
 */
import { execFile } from 'node:child_process';
import { readdir } from 'node:fs/promises';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { MicrophonePermission } from '#services/platform-actions/contract.ts';
import type { MacTools } from './mac-tools.ts';

const folders: Readonly<Record<string, string>> = {
  desktop: 'Desktop',
  documents: 'Documents',
  downloads: 'Downloads',
};

/** What the system calls the answers of its users, by its numbers for them. */
const microphoneStatuses: readonly MicrophonePermission[] = [
  'not_determined',
  'restricted',
  'denied',
  'authorized',
];

/** Milliseconds that a user may think about the system's question. */
const answerTimeLimitMs = 5 * 60_000;

const tags = { feature: 'macos_permissions' };
const log = tagged('native/darwin/permissions');

/** The system asks the user when a program first looks into one of these folders. */
export async function requestMacFolder(name: string, home = homedir()): Promise<boolean> {
  // Looks at own properties only, so that a name like "constructor" doesn't yield something
  // inherited from Object. Unknown names end here, before the disk is touched.
  const folder = Object.hasOwn(folders, name) ? folders[name] : undefined;
  if (!folder) {
    log.debugLocal(`Asked for access to invalid folder ${name}:`);
    return false;
  }
  try {
    // The listing itself doesn't matter, just whether it could be read. A refusal becomes false,
    // while isRefusal throws other failures on to the catch below.
    const isAuthorized = await readdir(join(home, folder)).then(() => true, isRefusal);
    log.debugLocal(`Asked for access to folder ${name}:`, isAuthorized);
    return isAuthorized;
  } catch (error) {
    const message = `Error asking for access to folder ${name}`;
    reportLogOnlyError(ensureErrorObject(error), message, tags);
    return false;
  }
}

/**
 * Tells a refusal by the system from other failures. A missing folder (ENOENT), for example, is
 * thrown again, so it gets reported, though the caller of requestMacFolder receives false either
 * way.
 */
function isRefusal(error: unknown): false {
  const code = error instanceof Error && 'code' in error ? error.code : undefined;
  if (code === 'EPERM' || code === 'EACCES') return false;
  throw error;
}

export async function getMacMicrophoneStatus(tools: MacTools): Promise<MicrophonePermission> {
  try {
    const status = await runMicrophoneScript(tools, 'status');
    log.debugLocal(`Microphone permission status: ${status}`);
    return status;
  } catch (error) {
    const message = 'Error checking microphone permission status';
    reportLogOnlyError(ensureErrorObject(error), message, tags);
    return 'denied';
  }
}

/** Asks the user unless they have answered before. */
export async function requestMacMicrophone(tools: MacTools): Promise<MicrophonePermission> {
  try {
    // The status comes first because only "not_determined" leaves a question to ask.
    const status = await runMicrophoneScript(tools, 'status');
    log.infoLocal(`Current microphone permission status: ${status}`);
    if (status === 'authorized') return 'authorized';
    // "restricted" is narrowed to "denied" here, whereas getMacMicrophoneStatus hands it on as it
    // is.
    if (status !== 'not_determined') {
      log.infoLocal('Microphone permission denied/restricted, returning denied');
      return 'denied';
    }
    log.infoLocal('Requesting microphone permission');
    const result = await runMicrophoneScript(tools, 'request');
    log.infoLocal(`Microphone permission result: ${result}`);
    return result;
  } catch (error) {
    const message = 'Error trying to check microphone permission status';
    reportLogOnlyError(ensureErrorObject(error), message, tags);
    return 'denied';
  }
}

/** Prints the number of the status; with "request" it lets the system ask first, and waits. */
const microphoneScript = `
ObjC.import('AVFoundation');
function run([action]) {
  const device = $.AVCaptureDevice;
  const type = $.AVMediaTypeAudio;
  if (action === 'request') {
    let isAnswered = false;
    device.requestAccessForMediaTypeCompletionHandler(type, () => { isAnswered = true; });
    while (!isAnswered) {
      $.NSRunLoop.currentRunLoop.runUntilDate($.NSDate.dateWithTimeIntervalSinceNow(0.1));
    }
  }
  return String(device.authorizationStatusForMediaType(type));
}`;

/**
 * Rejects when the program fails, runs out of time or prints no known number. Both callers catch
 * this and answer "denied".
 */
async function runMicrophoneScript(
  { osascript }: MacTools,
  action: 'status' | 'request',
): Promise<MicrophonePermission> {
  const args = ['-l', 'JavaScript', '-e', microphoneScript, action];
  // The limit has to leave time for the user's answer, since the script for "request" runs until
  // it comes. After that the process is killed and the promise rejects.
  const { stdout } = await promisify(execFile)(osascript, args, { timeout: answerTimeLimitMs });
  // The printed number is the index into microphoneStatuses, so the order of that list must not
  // change: "3\n" is parsed as 3 and gives "authorized". Text without a number gives NaN, which
  // finds nothing.
  const status = microphoneStatuses[Number.parseInt(stdout, 10)];
  if (!status) throw new Error('The system gave no status');
  return status;
}
