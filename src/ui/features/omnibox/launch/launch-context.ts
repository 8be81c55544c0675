import type { NavigateFunction } from 'react-router';
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { ChatLaunchFields } from '#chat-model/launch-request.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';

/** What the omnibox gives to the things that it opens. */
export interface LaunchContext {
  /** The omnibox runs in the launcher, which goes away for what opens outside of the application. */
  isLauncher: boolean;
  text: string;
  setText: (text: string) => void;
  navigate: NavigateFunction;
  /** Goes to the results of the typed text, or of an earlier query. */
  submitQuery: (query: string) => void;
  attachedSources: readonly ChatSource[];
  /** Ids of the search that a chat begins with. */
  searchIds: Pick<ChatLaunchFields, 'originatingSearchAttemptId' | 'originatingSearchSessionId'>;
  /** This window shows the chat itself. */
  isChatInPlace: boolean;
  /** Gets the rows in place of what they open, where the omnibox chooses for something else. */
  launchOverride?: ((row: TypeaheadResult) => void) | undefined;
}

const log = tagged('Omnibox');

/** The launcher makes room at once, and comes back when nothing opens. */
export async function openOutside(
  { isLauncher }: Pick<LaunchContext, 'isLauncher'>,
  open: () => Promise<void>,
): Promise<void> {
  if (!isLauncher) return open();
  const windows = getp('pelloc-window');
  const hidden = windows.hide('pelloc-launcher', 'open_result');
  try {
    await open();
  } catch (error) {
    await hidden.catch(() => {});
    await windows.show('pelloc-launcher', 'open_failed');
    throw error;
  }
}

/** Notes of what was launched. Nobody waits for them, and nothing opens less well without them. */
export function inBackground(note: Promise<unknown>, failure = 'A launch was not noted'): void {
  note.catch((error: unknown) => log.warnRemoteNoPii(failure, error));
}
