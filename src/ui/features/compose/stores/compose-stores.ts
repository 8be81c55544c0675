import { useCallback, useEffect, useMemo } from 'react';
import type { BehaviorSubject } from 'rxjs';
import type { DraftConfig } from '#chat-model/markdown-draft.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { get, getp } from '#mesh/services.ts';
import type {
  AssistCustomTemplate,
  ComposeSession,
  ComposeVoice,
} from '#services/compose/contract.ts';
import { type BuiltInTemplate, getBuiltInTemplates } from '#typeahead/draft-presets.ts';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import { RecordsStore } from './records-store.ts';
import { tellUnsaved } from './tell-unsaved.ts';
import { useSubjectValue } from './use-subject-value.ts';

const service = getp('compose');
/** Milliseconds. Templates and tones change less often than drafts, and there are more of them. */
const sharedLookRestMs = 60_000;

export const sessionsStore = new RecordsStore<ComposeSession>({
  follow: () => get('compose').composeSessionsObservable(),
  sync: service.syncComposeSessions,
  save: service.saveComposeSession,
  delete: service.deleteComposeSession,
  lookRestMs: 5000,
});

const voicesStore = new RecordsStore<ComposeVoice>({
  follow: () => get('compose').composeVoicesObservable(),
  sync: service.syncComposeVoices,
  save: (voice) => service.saveComposeVoice(voice),
  delete: service.deleteComposeVoice,
  lookRestMs: sharedLookRestMs,
});

const templatesStore = new RecordsStore<AssistCustomTemplate>({
  follow: () => get('compose').assistTemplatesObservable(),
  sync: service.syncAssistTemplates,
  save: (template) => service.saveAssistTemplate(template),
  delete: service.deleteAssistTemplate,
  lookRestMs: sharedLookRestMs,
});

/** Lists are undefined until they have been loaded. */
export interface ComposeSessions {
  sessions: readonly ComposeSession[] | undefined;
  /** On this machine at once, in the cloud as soon as that can be reached. */
  saveSession: (session: ComposeSession) => void;
  deleteSession: (session: ComposeSession) => void;
}

export interface ComposeVoices {
  /** The team's tones first. The built-in ones aren't among them. */
  voices: readonly ComposeVoice[] | undefined;
  /**
   * The list shows it at once, and the cloud gets it as soon as it can be reached. Fails when the cloud
   * refuses: a new tone is kept on this machine all the same, and a changed one is as it was.
   */
  saveVoice: (voice: ComposeVoice) => Promise<void>;
  /** Fails when the cloud refuses, and the tone is back. */
  deleteVoice: (id: string) => Promise<void>;
}

export interface AssistTemplates {
  /** The team's templates first, then by name. */
  templates: readonly AssistCustomTemplate[] | undefined;
  /** Fails as saving a tone does. */
  saveTemplate: (template: AssistCustomTemplate) => Promise<void>;
  deleteTemplate: (id: string) => Promise<void>;
  /** The built-in ones, in the user's language. */
  defaultTemplates: readonly BuiltInTemplate[];
}

/** Whether the list still lacks what the cloud has, or may do so for longer, and what tries to get it again. */
export function useSharedListState(kind: 'templates' | 'tones') {
  const store = kind === 'templates' ? templatesStore : voicesStore;
  const status = useSubjectValue(store.status$);
  const hasFailed = status === 'failed';
  const loadAgain = useCallback(() => void store.refresh(), [store]);
  // Colleagues may have added some.
  useEffect(loadAgain, [loadAgain]);
  useWhenCloudIsBack(hasFailed ? loadAgain : undefined);
  return { isLoading: status === 'loading', hasFailed, loadAgain };
}

export function useComposeSessions(): ComposeSessions {
  const sessions = useLoaded(sessionsStore.items$, sessionsStore);
  return useMemo(() => ({ sessions, saveSession, deleteSession }), [sessions]);
}

/** @param usedId as for templates. */
export function useComposeVoices(usedId?: string): ComposeVoices {
  const listed = useLoaded(voicesStore.items$, voicesStore);
  const voices = useMemo(() => withUsed(listed, voicesStore, usedId), [listed, usedId]);
  return useMemo(() => ({ voices, saveVoice, deleteVoice }), [voices]);
}

/**
 * @param usedId what a draft is written by. It stays among them while the page is open, although a colleague may
 * have deleted it or no longer share it.
 */
export function useAssistTemplates(usedId?: string | null): AssistTemplates {
  const listed = useLoaded(templatesStore.items$, templatesStore);
  const templates = useMemo(() => {
    const known = withUsed(listed, templatesStore, usedId);
    return known && sortTemplates(known);
  }, [listed, usedId]);
  const translation = useTranslation();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts are those of the language.
  const defaultTemplates = useMemo(getBuiltInTemplates, [translation]);
  return useMemo(
    () => ({ templates, saveTemplate, deleteTemplate, defaultTemplates }),
    [templates, defaultTemplates],
  );
}

const saveSession: ComposeSessions['saveSession'] = (session) =>
  void tellUnsaved(sessionsStore.save(session));
const deleteSession: ComposeSessions['deleteSession'] = ({ id }) =>
  void tellUnsaved(sessionsStore.delete(id));
const { save: saveVoice, delete: deleteVoice } = voicesStore;
const { save: saveTemplate, delete: deleteTemplate } = templatesStore;

/** From then on, the lists have them for drafts that are written by them. */
export function rememberUsed({ template, voice }: Pick<DraftConfig, 'template' | 'voice'>): void {
  const unsaid = { description: '', sources: [] };
  if (template) templatesStore.remember({ ...unsaid, ...template });
  if (voice) voicesStore.remember({ ...unsaid, ...voice });
}

function withUsed<Item extends { id: string }>(
  listed: readonly Item[] | undefined,
  store: RecordsStore<Item>,
  usedId: string | null | undefined,
): readonly Item[] | undefined {
  const used = usedId ? store.find(usedId) : undefined;
  return used && listed && !listed.some(({ id }) => id === usedId) ? [...listed, used] : listed;
}

/** The first component that reads a list has it loaded. From then on, it follows other machines and colleagues. */
function useLoaded<List>(
  list$: BehaviorSubject<List>,
  store: { load(): Promise<void>; catchUp(): Promise<void> },
): List {
  useEffect(() => {
    const catchUp = () => void (document.visibilityState === 'visible' && store.catchUp());
    void store.load();
    catchUp();
    addEventListener('focus', catchUp);
    document.addEventListener('visibilitychange', catchUp);
    return () => {
      removeEventListener('focus', catchUp);
      document.removeEventListener('visibilitychange', catchUp);
    };
  }, [store]);
  return useSubjectValue(list$);
}

function sortTemplates(templates: readonly AssistCustomTemplate[]): AssistCustomTemplate[] {
  const rank = ({ accessType }: AssistCustomTemplate) => (accessType === 'team' ? 0 : 1);
  return templates.toSorted((a, b) => rank(a) - rank(b) || a.name.localeCompare(b.name));
}
