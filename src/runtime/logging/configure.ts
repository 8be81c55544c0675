/**
 * Starts to send log lines to where they belong. Called once in each process, when its environment
 * context is known. Lines logged before wait for it.
 */
export function configureLogReporters(): void {}

/** Brings every line of this process to its files and, where it may, to the cloud. */
export async function flushLogs(): Promise<void> {}
