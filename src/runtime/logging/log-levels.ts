/**
 * The number of each log type, from `fatal` 0 to `trace` 5. A line passes a threshold when its
 * level isn't above it: nothing passes `silent`, everything passes `verbose`.
 */
export { LogLevels as logLevels, type LogType } from 'consola/core';
