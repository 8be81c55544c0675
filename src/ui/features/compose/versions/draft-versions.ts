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
}

/** What answers have made of a draft. The user goes back and forth between them without losing a word. */
export class DraftVersions {
  readonly state$ = new BehaviorSubject<DraftVersionsState>({ versions: [], shownId: undefined });
  readonly #draftId: string;
  readonly #service: VersionsService;
  readonly #loading: Promise<void>;

  constructor(draftId: string, service: VersionsService = getp('compose')) {
    this.#draftId = draftId;
    this.#service = service;
    this.#loading = this.#load();
  }

  /** An answer has written the draft. Does nothing when that is known, or has changed nothing. */
  async add({ answerId, before, markdown }: WrittenDraft): Promise<void> {
    if (markdown.trim() === before.trim()) return;
    await this.#loading;
    if (this.state$.value.versions.some((version) => version.answerId === answerId)) return;
    this.#keepShown(before);
    const changeCount = before.trim() ? countChanges(before, markdown) : 0;
    const version = { answerId, markdown, time: Date.now(), changeCount };
    this.#change([...this.state$.value.versions, version].slice(-mostVersions), answerId);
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

  /** With what the user has written into it. */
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

  #change(versions: DraftVersion[], shownId: string | undefined): void {
    this.state$.next({ versions, shownId });
    this.#service.saveDraftVersions(this.#draftId, versions).catch((error: unknown) => {
      void log.errorRemoteNoPii('Versions of a draft could not be kept', error);
    });
  }

  async #load(): Promise<void> {
    const versions = await this.#service
      .loadDraftVersions(this.#draftId)
      .catch((error: unknown) => {
        void log.errorRemoteNoPii('Versions of a draft could not be read', error);
        return [];
      });
    this.state$.next({ versions, shownId: versions.at(-1)?.answerId });
  }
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
    .saveDraftVersions(draftId, [])
    .catch((error: unknown) => {
      void log.errorRemoteNoPii('Versions of a deleted draft are still there', error);
    });
}

/** Paragraphs that are new; where there are none, those that are gone. */
function countChanges(before: string, after: string): number {
  const [old, next] = [before, after].map((text) => text.split(/\n\s*\n/)) as [string[], string[]];
  const added = next.filter((paragraph) => !old.includes(paragraph)).length;
  return added || old.filter((paragraph) => !next.includes(paragraph)).length || 1;
}
