const prefix = 'temporary-';

/** For a stack or an item that the cloud hasn't made yet. */
export function newTemporaryId(): string {
  return `${prefix}${crypto.randomUUID()}`;
}

/** Only this device knows what has such an id: the cloud can't be asked for it. */
export function isTemporaryId(id: string | null | undefined): boolean {
  return id?.startsWith(prefix) ?? false;
}
