import manifest from '../../package.json' with { type: 'json' };
import type { EnvironmentContext } from './environment-context.ts';

// For the main process and the workers. Pages find what they need in their environment context.

export const applicationVersion: string = manifest.version;

/** Without what marks an early version: 1.4.0 for 1.4.0-beta.2. */
export const baseVersion = applicationVersion.replace(/-.*/, '');

const { PLATFORM } = process.env;

const isMacOS = process.platform === 'darwin' || PLATFORM === 'darwin';
export const isWindows = process.platform === 'win32' || PLATFORM === 'win32';

export const platform: EnvironmentContext['platform'] = isMacOS
  ? 'darwin'
  : isWindows
    ? 'win32'
    : 'linux';

/** Whether it runs from its sources, as developers start it. */
export const isDeveloperBuild = import.meta.filename.endsWith('.ts');
