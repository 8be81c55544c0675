/*
 * Keeps the events of sessions in one SQLite table and hands them out in pages. Appending gives
 * each entry the store's next revision and then advances the owner's channel; a client reads on
 * from the last revision that it has seen. The table must exist first, so `prepare` comes before
 * the other calls.
 */
import type { CodingSessionEvent, CodingSessionEventType } from '#api/records/cowork.ts';
import type { Channels } from '../notifications/channels.ts';
import type { Store } from '../store/store.ts';

export interface JournalEntry {
  type: CodingSessionEventType;
  message: string;
  /** The method of the message, if it has one. */
  messageType?: string;
}

export interface JournalFilter {
  type?: string;
  messageTypes?: readonly string[];
}

/** All that ever happened in the sessions: whatever clients learn of one, they read here. */
export class SessionJournal {
  readonly #store: Store;
  readonly #channels: Channels;

  constructor(store: Store, channels: Channels) {
    this.#store = store;
    this.#channels = channels;
  }

  prepare(): void {
    this.#store.database.exec(`
      CREATE TABLE IF NOT EXISTS cowork_events (
        session TEXT NOT NULL, revision INTEGER NOT NULL, type TEXT NOT NULL,
        message TEXT NOT NULL, message_type TEXT NOT NULL,
        PRIMARY KEY (session, revision)
      ) WITHOUT ROWID
    `);
  }

  /** `owner` is the account whose clients are told. */
  append(sessionId: string, owner: string, ...entries: readonly JournalEntry[]): void {
    // Revisions are drawn in the order of the entries, so that `ORDER BY revision` gives that
    // order back. A missing message type is stored as '' because the column takes no NULL.
    for (const { type, message, messageType = '' } of entries) {
      this.#store
        .prepare('INSERT INTO cowork_events VALUES (?, ?, ?, ?, ?)')
        .run(sessionId, this.#store.nextRevision(), type, message, messageType);
    }
    // Once for the whole batch and after the inserts, so that whoever reads upon it finds the
    // rows.
    this.#channels.advance(channelOf(owner));
  }

  /** The events after a revision, in the order in which they happened. */
  read(
    sessionId: string,
    after: bigint,
    limit: number,
    { type, messageTypes }: JournalFilter = {},
  ): { events: CodingSessionEvent[]; has_more: boolean } {
    // One row more than asked for tells whether there is more: with a limit of 2 and three
    // matching rows, two are returned and `has_more` is true. A filter left out becomes NULL and
    // is skipped, but an empty `messageTypes` becomes '[]' and matches nothing.
    const rows = this.#store
      .prepare(
        `SELECT * FROM cowork_events
         WHERE session = ?1 AND revision > ?2 AND (?3 IS NULL OR type = ?3)
           AND (?4 IS NULL OR message_type IN (SELECT value FROM json_each(?4)))
         ORDER BY revision LIMIT ?5`,
      )
      .all(
        sessionId,
        after,
        type ?? null,
        messageTypes ? JSON.stringify(messageTypes) : null,
        limit + 1,
      );
    return { events: rows.slice(0, limit).map(toEvent), has_more: rows.length > limit };
  }

  /** Lets another session have the same past. */
  copy(from: string, to: string): void {
    // Revisions stay the same, which the key allows because the session is part of it. Copying the
    // same events twice to one session violates the key and throws.
    this.#store
      .prepare(
        `INSERT INTO cowork_events
         SELECT ?, revision, type, message, message_type FROM cowork_events WHERE session = ?`,
      )
      .run(to, from);
  }

  delete(sessionId: string): void {
    this.#store.prepare('DELETE FROM cowork_events WHERE session = ?').run(sessionId);
  }
}

/** One channel for all sessions of a user. */
export function channelOf(accountId: string) {
  return { app_id: 'cowork', unique_id: accountId };
}

function toEvent(row: Record<string, unknown>): CodingSessionEvent {
  const type = row.type as CodingSessionEventType;
  // For other types `message_format` is left out altogether, since spreading false adds nothing.
  const isProtocol = type === 'user_message' || type === 'system_event';
  return {
    event: {
      session_id: String(row.session),
      event_type: { '.tag': type },
      message: String(row.message),
      ...(isProtocol && { message_format: { '.tag': 'raw_codex_json' } }),
      message_type: String(row.message_type),
    },
    revision: String(row.revision),
  };
}
