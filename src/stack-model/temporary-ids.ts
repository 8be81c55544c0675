const prefix = 'temporary-';
const shareIdEnd = '.shared';

/** An id for a stack or an item that the cloud hasn't made yet. */
export function newTemporaryId(): string {
  return `${prefix}${crypto.randomUUID()}`;
}

/** Only this device knows what has such an id: the cloud can't be asked for it. */
export function isTemporaryId(id: string | null | undefined): boolean {
  return id?.startsWith(prefix) ?? false;
}

/** Stacks have two ids, which the cloud replaces by two others. */
export function temporaryShareIdOf(namespaceId: string): string {
  return `${namespaceId}${shareIdEnd}`;
}

/** The first of both ids, from either. Others stay as they are. */
export function temporaryStackIdOf(id: string): string {
  return isTemporaryId(id) && id.endsWith(shareIdEnd) ? id.slice(0, -shareIdEnd.length) : id;
}
