/** Where the user is now: the machine may have moved since it was last asked. */
export function ownTimeZone(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone;
}

export function isElsewhere(timeZone: string | undefined): timeZone is string {
  return timeZone !== undefined && canonical(timeZone) !== ownTimeZone();
}

/** Some places have several names. One that this machine doesn't know stays as it is. */
function canonical(timeZone: string): string {
  try {
    return Intl.DateTimeFormat('en', { timeZone }).resolvedOptions().timeZone;
  } catch {
    return timeZone;
  }
}
