import { BehaviorSubject, type Observable } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import { hideSecretAnswersInProto } from '#schemas/secret-answers.ts';
import type { DiagnosticsEntry, DiagnosticsState } from './contract.ts';
import type { ConversationKvStore } from './conversation-kv-store.ts';

const log = tagged('service-conversation');

/** What the assistant sends, for developers who follow it. The switch is stored, the log is not. */
export class ChatDiagnostics {
  readonly #store: ConversationKvStore;
  readonly #state = new BehaviorSubject<DiagnosticsState>({ enabled: false, logs: [] });
  #isSwitched = false;

  constructor(store: ConversationKvStore) {
    this.#store = store;
    store.get('conversationsDiagnostics').then(
      ({ isEnabled }) => {
        // Somebody may have been faster than the database.
        if (isEnabled && !this.#isSwitched) this.#emit({ enabled: true });
      },
      (error: unknown) => log.errorRemoteNoPii('Error getting conversation diagnostics', error),
    );
  }

  /** Switching off keeps what has been collected. */
  async setEnabled(isEnabled: boolean): Promise<void> {
    this.#isSwitched = true;
    this.#emit({ enabled: isEnabled });
    await this.#store.update('conversationsDiagnostics', () => ({ isEnabled }));
  }

  /** Does nothing while diagnostics are off. */
  add(entry: DiagnosticsEntry): void {
    const { enabled, logs } = this.#state.value;
    if (enabled) this.#emit({ logs: [...logs, withoutSecrets(entry)] });
  }

  clear(): void {
    this.#emit({ logs: [] });
  }

  get state(): DiagnosticsState {
    return this.#state.value;
  }

  observe(): Observable<DiagnosticsState> {
    return this.#state;
  }

  #emit(change: Partial<DiagnosticsState>): void {
    this.#state.next({ ...this.#state.value, ...change });
  }
}

/** For everything that is kept of what the assistant has sent. */
export function withoutSecrets<Entry extends DiagnosticsEntry>(entry: Entry): Entry {
  if ('error' in entry) return entry;
  const { messages, unprocessedResponse } = entry;
  return {
    ...entry,
    messages: hideSecretAnswersInProto(messages),
    unprocessedResponse: unprocessedResponse && {
      ...unprocessedResponse,
      messages: hideSecretAnswersInProto(unprocessedResponse.messages),
    },
  };
}
