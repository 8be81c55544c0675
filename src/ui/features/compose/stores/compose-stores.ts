import { useEffect, useMemo } from 'react';
import type { BehaviorSubject } from 'rxjs';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import type {
  AssistCustomTemplate,
  ComposeSession,
  ComposeVoice,
} from '#services/compose/contract.ts';
import { type BuiltInTemplate, getBuiltInTemplates } from '#typeahead/draft-presets.ts';
import { SessionsStore } from './sessions-store.ts';
import { SharedListStore } from './shared-list-store.ts';
import { useSubjectValue } from './use-subject-value.ts';

const service = getp('compose');

export const sessionsStore = new SessionsStore(service);

const voicesStore = new SharedListStore<ComposeVoice>({
  name: 'voice',
  local: { load: service.loadComposeVoices, save: service.saveComposeVoices },
  cloud: {
    load: service.loadComposeApiVoices,
    save: service.saveComposeApiVoice,
    delete: service.deleteComposeApiVoice,
  },
});

const templatesStore = new SharedListStore<AssistCustomTemplate>({
  name: 'template',
  local: { load: service.loadAssistTemplates, save: service.saveAssistTemplates },
  cloud: {
    load: service.loadAssistApiTemplates,
    save: service.saveAssistApiTemplate,
    delete: service.deleteAssistApiTemplate,
  },
  sort: sortTemplates,
});

/** Lists are undefined until they have been loaded. */
export interface ComposeSessions {
  sessions: readonly ComposeSession[] | undefined;
  /**
   * On this machine at once, in the cloud as soon as the save before it has ended. `onKey` gets the key
   * that the first save there gives.
   */
  saveSession: (session: ComposeSession, onKey?: (dataId: string) => void) => void;
  deleteSession: (session: ComposeSession) => void;
}

export interface ComposeVoices {
  /** The team's tones first. The built-in ones aren't among them. */
  voices: readonly ComposeVoice[] | undefined;
  /**
   * The list shows it at once. Fails when the cloud refuses: a new tone is kept on this machine all the
   * same, and a changed one is as it was.
   */
  saveVoice: (voice: ComposeVoice) => Promise<ComposeVoice>;
  /** Fails when the cloud refuses, and the tone is back. */
  deleteVoice: (id: string) => Promise<void>;
}

export interface AssistTemplates {
  /** The team's templates first, then by name. */
  templates: readonly AssistCustomTemplate[] | undefined;
  /** As with tones. */
  saveTemplate: (template: AssistCustomTemplate) => Promise<AssistCustomTemplate>;
  deleteTemplate: (id: string) => Promise<void>;
  /** The built-in ones, in the user's language. */
  defaultTemplates: readonly BuiltInTemplate[];
}

/** Whether the list is without what the cloud has, and what tries to get it again. */
export function useSharedListFailure(kind: 'templates' | 'tones') {
  const store = kind === 'templates' ? templatesStore : voicesStore;
  const hasFailed = useSubjectValue(store.hasFailed$);
  return { hasFailed, loadAgain: () => void store.load() };
}

export function useComposeSessions(): ComposeSessions {
  const sessions = useLoaded(sessionsStore.sessions$, sessionsStore);
  return useMemo(() => ({ sessions, saveSession, deleteSession }), [sessions]);
}

export function useComposeVoices(): ComposeVoices {
  const voices = useLoaded(voicesStore.items$, voicesStore);
  return useMemo(() => ({ voices, saveVoice, deleteVoice }), [voices]);
}

export function useAssistTemplates(): AssistTemplates {
  const templates = useLoaded(templatesStore.items$, templatesStore);
  const translation = useTranslation();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts are those of the language.
  const defaultTemplates = useMemo(getBuiltInTemplates, [translation]);
  return useMemo(
    () => ({ templates, saveTemplate, deleteTemplate, defaultTemplates }),
    [templates, defaultTemplates],
  );
}

const saveSession: ComposeSessions['saveSession'] = (session, onKey) =>
  sessionsStore.save(session, onKey);
const deleteSession: ComposeSessions['deleteSession'] = (session) =>
  void sessionsStore.delete(session);
const saveVoice: ComposeVoices['saveVoice'] = (voice) => voicesStore.save(voice);
const deleteVoice: ComposeVoices['deleteVoice'] = (id) => voicesStore.delete(id);
const saveTemplate: AssistTemplates['saveTemplate'] = (template) => templatesStore.save(template);
const deleteTemplate: AssistTemplates['deleteTemplate'] = (id) => templatesStore.delete(id);

/** The first component that reads a list has it loaded. */
function useLoaded<List>(list$: BehaviorSubject<List>, store: { load(): Promise<void> }): List {
  useEffect(() => void store.load(), [store]);
  return useSubjectValue(list$);
}

function sortTemplates(templates: AssistCustomTemplate[]): AssistCustomTemplate[] {
  const rank = ({ accessType }: AssistCustomTemplate) => (accessType === 'team' ? 0 : 1);
  return templates.toSorted((a, b) => rank(a) - rank(b) || a.name.localeCompare(b.name));
}
