import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('stacks-hooks');

/** The cloud answers so when the stack isn't the user's to change any more, or is gone. */
const lostForGood = new Set<unknown>([403, 404, 409]);

export function isLostForGood(error: unknown): boolean {
  return isRecord(error) && lostForGood.has(error.status);
}

/** What nobody will take stays until the user has put it elsewhere. */
export function keepForCopying(text: string): void {
  getp('stack-refused-texts')
    .noteRefusedText(text)
    .catch((error: unknown) => log.errorRemoteNoPii('A refused text was not kept', error));
}
