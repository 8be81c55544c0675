import { BehaviorSubject } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ComposeService, DraftVersion } from '#services/compose/contract.ts';

const log = tagged('DraftVersions');

/** Older ones are forgotten: a long draft is written anew many times. */
const mostVersions = 30;

export interface DraftVersionsState {
  versions: readonly DraftVersion[];
  /** The answer whose version is in the editor, also while the user changes it. */
  shownId: string | undefined;
}

type VersionsService = Pick<ComposeService, 'loadDraftVersions' | 'saveDraftVersions'>;

export interface WrittenDraft {
  answerId: string;
  /** The draft before the answer and after it. */
  before: string;
  markdown: string;
  /** Milliseconds since the epoch. */
  time: number;
}

/** What answers have made of a draft. The user goes back and forth between them without losing a word. */
export class DraftVersions {
  readonly state$ = new BehaviorSubject<DraftVersionsState>({ versions: [], shownId: undefined });
  readonly #draftId: string;
  readonly #service: VersionsService;
  readonly #loading: Promise<void>;
  #passedId: string | undefined;
  #isKept = true;

  constructor(draftId: string, service: VersionsService = getp('compose')) {
    this.#draftId = draftId;
    this.#service = service;
    this.#loading = this.#load();
  }

  /**
   * Takes what answers have written, the oldest first, after the last one that is known. Answers that have
   * changed nothing make no version.
   */
  async add(written: readonly WrittenDraft[]): Promise<void> {
    await this.#loading;
    const { versions } = this.state$.value;
    const lastKnown = written.findLastIndex(
      ({ answerId }) =>
        answerId === this.#passedId || versions.some((version) => version.answerId === answerId),
    );
    const fresh = written
      .slice(lastKnown + 1)
      .filter(({ before, markdown }) => markdown.trim() && markdown.trim() !== before.trim());
    const [first] = fresh;
    if (!first) return;
    this.#keepShown(first.before);
    const known = this.state$.value.versions;
    const before = known.length > 0 || !first.before.trim() ? known : [toOriginal(first)];
    const lastNumber = before.at(-1)?.number ?? 0;
    const made = fresh.map((draft, place) => toVersion(draft, lastNumber + place + 1));
    this.#change([...before, ...made].slice(-mostVersions), fresh.at(-1)?.answerId);
  }

  /** Takes what an answer on another machine has written since this one last had the draft open. */
  async catchUp({ answerId, markdown, time }: Omit<WrittenDraft, 'before'>): Promise<void> {
    await this.#loading;
    const last = this.state$.value.versions.at(-1);
    // Who has had no answer here has nothing to lose.
    if (!last || time <= last.time) return;
    await this.add([{ answerId, before: last.markdown, markdown, time }]);
  }

  /** The user goes on by hand: whatever is new in the draft from now on isn't the answer's. */
  async pass(answerId: string): Promise<void> {
    await this.#loading;
    const { versions } = this.state$.value;
    const isKnown = versions.some((version) => version.answerId === answerId);
    if (isKnown || answerId === this.#passedId) return;
    this.#passedId = answerId;
    this.#save(versions);
  }

  /** Nothing of the draft goes to the disk, where a crash would leave it. */
  stayInMemory(): void {
    this.#isKept = false;
  }

  /** Gives the text that takes the place of the current one. */
  open(answerId: string, current: string): string | undefined {
    this.#keepShown(current);
    const { versions } = this.state$.value;
    const version = versions.find((found) => found.answerId === answerId);
    if (version) this.state$.next({ versions, shownId: answerId });
    return version?.markdown;
  }

  /** The draft has changed: steps back lead to other versions, too. */
  async follow(markdown: string): Promise<void> {
    await this.#loading;
    const { versions, shownId } = this.state$.value;
    const isShown = ({ answerId }: DraftVersion) => answerId === shownId;
    const same = versions.filter((version) => version.markdown === markdown);
    const [first] = same;
    if (first && !same.some(isShown)) this.state$.next({ versions, shownId: first.answerId });
  }

  /** Keeps what the user has written into the version in the editor. */
  #keepShown(markdown: string): void {
    const { versions, shownId } = this.state$.value;
    if (!markdown.trim() || versions.some((version) => version.markdown === markdown)) return;
    this.#change(
      versions.map((version) =>
        version.answerId === shownId ? { ...version, markdown } : version,
      ),
      shownId,
    );
  }

  #change(versions: readonly DraftVersion[], shownId: string | undefined): void {
    this.state$.next({ versions, shownId });
    this.#save(versions);
  }

  #save(versions: readonly DraftVersion[]): void {
    if (!this.#isKept) return;
    const kept = { versions: [...versions], passedId: this.#passedId };
    this.#service.saveDraftVersions(this.#draftId, kept).catch((error: unknown) => {
      log.errorRemoteNoPii('Versions of a draft could not be kept', error);
    });
  }

  async #load(): Promise<void> {
    try {
      const { versions, passedId } = await this.#service.loadDraftVersions(this.#draftId);
      this.#passedId = passedId;
      this.state$.next({ versions, shownId: versions.at(-1)?.answerId });
    } catch (error) {
      log.errorRemoteNoPii('Versions of a draft could not be read', error);
    }
  }
}

/** What the user had written before any answer. */
function toOriginal({ answerId, before, time }: WrittenDraft): DraftVersion {
  return { answerId: originalIdOf(answerId), number: 1, markdown: before, time, changeCount: 0 };
}

/** The id of the version that the user's own text has, when the answer was the first to change it. */
export function originalIdOf(answerId: string): string {
  return `before ${answerId}`;
}

function toVersion(
  { answerId, before, markdown, time }: WrittenDraft,
  number: number,
): DraftVersion {
  const changeCount = before.trim() ? countChanges(before, markdown) : 0;
  return { answerId, number, markdown, time, changeCount };
}

const known = new Map<string, DraftVersions>();

/** The same for everybody who asks in this window. */
export function draftVersionsOf(draftId: string): DraftVersions {
  const versions = known.get(draftId) ?? new DraftVersions(draftId);
  known.set(draftId, versions);
  return versions;
}

/** With its draft. */
export function forgetDraftVersions(draftId: string): void {
  known.delete(draftId);
  getp('compose')
    .saveDraftVersions(draftId, { versions: [] })
    .catch((error: unknown) => {
      log.errorRemoteNoPii('Versions of a deleted draft are still there', error);
    });
}

/** Paragraphs that are new; where there are none, those that are gone. */
function countChanges(before: string, after: string): number {
  const [old, next] = [before, after].map((text) => text.split(/\n\s*\n/)) as [string[], string[]];
  const added = next.filter((paragraph) => !old.includes(paragraph)).length;
  return added || old.filter((paragraph) => !next.includes(paragraph)).length || 1;
}
