import { deepEqual } from 'fast-equals';
import { BehaviorSubject } from 'rxjs';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { findMarkdownDraft } from '#chat-model/markdown-draft.ts';
import { joinTexts } from '#runtime/text/merge-lines.ts';
import type { ComposeSession } from '#services/compose/contract.ts';
import type { EditBasis } from '#ui/features/editor/entry.ts';
import { reportTruncationMarkerLeak } from '../completion/report-answer-errors.ts';
import {
  type ComposePostRequest,
  type SendSurroundings,
  sendComposeMessage,
} from '../completion/send-message.ts';
import { SourceContents } from '../sources/source-contents.ts';
import type { RecordsStore } from '../stores/records-store.ts';
import { tellUnsaved } from '../stores/tell-unsaved.ts';
import { draftVersionsOf, forgetDraftVersions } from '../versions/draft-versions.ts';
import {
  type AssistantAction,
  type AssistantState,
  beginWith,
  createSession,
  isEmptySession,
  reduceAssistant,
} from './assistant-state.ts';

type SessionsStore = RecordsStore<ComposeSession>;
type PostSurroundings = Pick<
  SendSurroundings,
  'transientSources' | 'voices' | 'templates' | 'logComposeEvent'
>;

/**
 * A session that is open. It goes on when the user looks at another one: a running answer writes into the
 * session that it belongs to.
 */
export class SessionWork {
  readonly state$: BehaviorSubject<AssistantState>;
  readonly #store: Pick<SessionsStore, 'save'>;
  readonly #contents = new SourceContents();
  #lastRequest: ComposePostRequest | undefined;
  /** Of the answers that are on their way. */
  #stop = new AbortController();
  /** The draft before the last answer. */
  #draftBefore = '';

  constructor(session: ComposeSession, store: Pick<SessionsStore, 'save'>) {
    this.#store = store;
    this.state$ = new BehaviorSubject(beginWith(session));
    this.#contents.follow(session.sources);
    const answer = session.messagesHistory.findLast(hasWritten);
    if (answer) void draftVersionsOf(session.id).catchUp(toWritten(session, answer));
  }

  get #session(): ComposeSession {
    return this.state$.value.currentSession;
  }

  readonly dispatch = (action: AssistantAction): void => {
    if (action.type === 'addMessage') reportTruncationMarkerLeak(action.message);
    const before = this.#session;
    this.state$.next(reduceAssistant(this.state$.value, action));
    const session = this.#session;
    if (action.type === 'setMarkdownContent' && action.isAnswer)
      this.#draftBefore = draftOf(before);
    if (action.type === 'addMessage' && hasWritten(action.message))
      keepVersion(session, action.message, this.#draftBefore);
    if (session.sources !== before.sources) this.#contents.follow(session.sources);
    if (session === before || hasSameContent(session, before)) return;
    // Who deletes all that there was means it.
    if (isEmptySession(session) && isEmptySession(before)) return;
    void tellUnsaved(this.#store.save(session));
  };

  /** Takes what another machine or window has made of the session. */
  takeOver(stored: ComposeSession): void {
    const before = this.#session;
    if (stored === before || hasSameContent(stored, before)) return;
    const arrivedDraft =
      draftOf(stored) === draftOf(before) ? this.state$.value.arrivedDraft : draftOf(stored);
    const answer = stored.messagesHistory.findLast(hasWritten);
    // Without a version of its own, it would take the place of the one that is shown.
    if (answer && !before.messagesHistory.some(({ ts }) => ts === answer.ts))
      keepVersion(stored, answer, draftOf(before));
    this.state$.next({ ...this.state$.value, currentSession: stored, arrivedDraft });
    this.#contents.follow(stored.sources);
  }

  /** What the user writes. An answer or another machine may have changed the draft before they could see it. */
  write(content: string, basis?: EditBasis): void {
    const draft = draftOf(this.#session);
    if (!basis || basis.owned === draft) {
      this.dispatch({ type: 'setMarkdownContent', content });
      return;
    }
    const joined = joinTexts(basis.text, content, draft);
    const isArrived = draft === this.state$.value.arrivedDraft;
    // Those of answers are among the versions.
    if (!joined.isWhole && isArrived) this.#keepBeside(draft);
    this.dispatch({ type: 'setMarkdownContent', content: joined.text, isArrived });
  }

  /** Another text takes the place of the draft, which stays beside it. */
  openOtherText(markdown: string): void {
    this.#keepBeside(draftOf(this.#session));
    this.dispatch({ type: 'setMarkdownContent', content: markdown });
  }

  /** Asks the last question once more. */
  async postAgain(surroundings: PostSurroundings): Promise<void> {
    const { messagesHistory } = this.#session;
    const place = messagesHistory.findLastIndex(({ role }) => role === 'user');
    const { text = '', rawPromptText = '' } = messagesHistory[place] ?? {};
    // What was said before it is there already.
    const { appendRawMessages: _, ...request } = this.#lastRequest ?? { text, rawPromptText };
    const hasQuestion = Boolean(request.text || request.rawPromptText);
    if (hasQuestion && messagesHistory.slice(place + 1).every(isWithoutResult)) {
      // The question would stand there twice, once with its failure.
      const currentSession = { ...this.#session, messagesHistory: messagesHistory.slice(0, place) };
      this.state$.next({ ...this.state$.value, currentSession });
    }
    await this.post(request, surroundings);
  }

  /** What the assistant has done until now stays. */
  stop(): void {
    this.#stop.abort();
    this.#stop = new AbortController();
    this.dispatch({ type: 'markMessageResponded' });
  }

  /** Resolves when the answer has ended. */
  async post(request: ComposePostRequest, surroundings: PostSurroundings): Promise<void> {
    this.#lastRequest = request;
    // The assistant only writes for sessions that have a draft, be it an empty one.
    if (!findMarkdownDraft(this.#session.artifacts)) {
      this.dispatch({ type: 'setDraftConfig', config: {} });
    }
    await sendComposeMessage(request, {
      ...surroundings,
      getState: () => this.state$.value,
      dispatch: this.dispatch,
      getSourceContents: () => this.#contents.getAll(),
      areSourcesLoading: () => this.#contents.isLoading,
      signal: this.#stop.signal,
    });
  }

  /** Keeps a text among the session's other texts. It is stored with the next change. */
  #keepBeside(markdown: string): void {
    if (!markdown.trim()) return;
    const { otherTexts = [] } = this.#session;
    const currentSession = {
      ...this.#session,
      otherTexts: [...otherTexts, { markdown, time: Date.now() }],
    };
    this.state$.next({ ...this.state$.value, currentSession });
  }
}

function hasWritten({ actionContext }: ChatMessage): boolean {
  return actionContext?.type === 'draft_generated';
}

function keepVersion(session: ComposeSession, answer: ChatMessage, before: string): void {
  const versions = draftVersionsOf(session.id);
  const written = toWritten(session, answer);
  if (written.markdown.trim() === before.trim()) void versions.pass(written.answerId);
  else void versions.add([{ ...written, before }]);
}

function toWritten(session: ComposeSession, { ts = Date.now() }: ChatMessage) {
  return { answerId: String(ts), markdown: draftOf(session), time: ts };
}

/** Nothing came of it but steps, which the next answer takes again, or a failure. */
function isWithoutResult({ actionContext }: ChatMessage): boolean {
  return fruitless.has(actionContext?.type);
}

const fruitless: ReadonlySet<string | undefined> = new Set([
  'error',
  'reading',
  'vesk_search',
  'vesk_search_analyze',
]);

/** Keys, revisions and times change by saving alone. */
function hasSameContent(one: ComposeSession, other: ComposeSession): boolean {
  const fields = ['messagesHistory', 'sources', 'artifacts', 'customMode', 'otherTexts'] as const;
  return fields.every((field) => deepEqual(one[field], other[field]));
}

function draftOf({ artifacts }: ComposeSession): string {
  return findMarkdownDraft(artifacts)?.markdownContent ?? '';
}

/** The sessions of this page that were opened, by id. */
export class OpenSessions {
  readonly #store: SessionsStore;
  readonly #open = new Map<string, SessionWork>();
  #knownIds = new Set<string>();

  constructor(store: SessionsStore) {
    this.#store = store;
    store.items$.subscribe((sessions) => {
      if (!sessions) return;
      const ids = new Set(sessions.map(({ id }) => id));
      for (const id of this.#knownIds) {
        if (ids.has(id)) continue;
        this.#open.delete(id);
        forgetDraftVersions(id);
      }
      this.#knownIds = ids;
      for (const session of sessions) this.#open.get(session.id)?.takeOver(session);
    });
  }

  has(id: string): boolean {
    return this.#open.has(id);
  }

  /** Begins a new session when there is none with that id. */
  open(id: string): SessionWork {
    const known = this.#open.get(id);
    if (known) return known;
    const stored = this.#store.items$.value?.find((session) => session.id === id);
    const work = new SessionWork(stored ?? createSession(id), this.#store);
    this.#open.set(id, work);
    return work;
  }
}
