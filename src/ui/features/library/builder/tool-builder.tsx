import { deepEqual } from 'fast-equals';
import { type ReactNode, type RefObject, useCallback, useRef, useState } from 'react';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { changedFields } from '#runtime/changed-fields.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import type { MarkdownEditorHandle } from '#ui/features/editor/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { BuilderModal } from './builder-modal.tsx';
import type { BuilderStep } from './builder-steps.tsx';
import { type KeptItem, takeUp, useKeeping, useKeptItem } from './kept-item.ts';
import { PreviewStep } from './preview-step.tsx';
import { SaveStep, type SaveStepProps } from './save-step.tsx';
import { SourcesStep } from './sources-step.tsx';
import { type BuilderOptions, type BuiltRecord, useBuilderRecord } from './use-builder-record.ts';

/** In what the builders of templates and of tones differ. */
export interface BuilderKind<Item extends BuiltRecord>
  extends Pick<
    BuilderOptions<Item>,
    'modify' | 'explainFailure' | 'editedEvent' | 'actionSurfaceComponent' | 'holdsOneSource'
  > {
  /** Names what lies on the disk while it is being made. */
  keptAs: string;
  /** In pixels. */
  widths: Record<BuilderStep, number>;
  labels: Record<
    'create' | 'description' | 'edit' | 'loading' | 'chatPlaceholder' | 'unnamed',
    PlainMessageKey
  >;
  saveLabels: SaveStepProps['labels'];
  /** The question before work is thrown away. */
  leaveLabels: Record<'title' | 'description' | 'leave' | 'stay', PlainMessageKey>;
  /** Whether leaving a saved one loses something. */
  asksForSaved: boolean;
  savedEvent: (properties: { actionType?: string | undefined }) => QepEvent;
  create: (common: CommonFields) => Item;
  /** Whether nothing has been made yet. */
  isBlank: (item: Item) => boolean;
  /** Whether the item is made anew when its sources change. */
  followsSources: boolean;
  canBeSaved: (item: Item) => boolean;
  /** What was written here and, since `before`, elsewhere. Other fields are those of the last to save. */
  joinTexts?: (before: Item, item: Item, latest: Item) => Partial<Item>;
  renderPreview: (preview: BuilderPreview<Item>) => ReactNode;
}

export interface BuilderPreview<Item> {
  item: Item;
  isLoading: boolean;
  change: (changes: Partial<Item>) => void;
  /** For previews with an editor, whose last letters are to be sent too. */
  editorRef: RefObject<MarkdownEditorHandle | null>;
}

/** What all new ones have. */
type CommonFields = ReturnType<typeof createCommonFields>;

export interface ToolBuilderProps<Item extends BuiltRecord> {
  kind: BuilderKind<Item>;
  /** What is changed, as it was before. Absent for a new template or tone. */
  saved: Item | undefined;
  /** The same as the list has it now: another machine may have changed it meanwhile. */
  latest: Item | undefined;
  onClose: () => void;
  /**
   * The builder stays open until the promise resolves, and when it rejects. Then what was made is also there when
   * it is opened again.
   */
  onSave: (item: Item) => Promise<void> | void;
  logComposeEvent: LogComposeEvent;
}

/** Makes a template or a tone from documents, by talking about it. */
export function ToolBuilder<Item extends BuiltRecord>(props: ToolBuilderProps<Item>) {
  const kept = useKeptItem(`${props.kind.keptAs}/${props.saved?.id ?? 'new'}`);
  return kept && <OpenBuilder {...props} kept={kept} />;
}

function OpenBuilder<Item extends BuiltRecord>({
  kept: { work, left },
  kind,
  saved,
  latest,
  onClose,
  onSave,
  logComposeEvent,
}: ToolBuilderProps<Item> & { kept: KeptItem }) {
  const { t } = useTranslation();
  const accountId = useAccount()?.account_id;
  const [blank] = useState<Item>(() =>
    saved
      ? { ...saved, accessType: saved.accessType ?? 'individual' }
      : kind.create(createCommonFields(accountId)),
  );
  const [first] = useState(() => takeUp(left, blank));
  const [step, setStep] = useState<BuilderStep>(
    saved ? 'save' : kind.isBlank(first) ? 'sources' : 'preview',
  );
  const [isLeaving, setIsLeaving] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  const isOpen = useIsShown();
  const editorRef = useRef<MarkdownEditorHandle>(null);
  const { labels, leaveLabels } = kind;
  const builder = useBuilderRecord<Item>({
    ...kind,
    first,
    logComposeEvent,
  });
  const { item, isLoading, send, change } = builder;
  const { sources, messagesHistory = [] } = item;

  useKeeping(work, item, saved && blank);
  const leave = () => {
    work.forget();
    onClose();
  };

  /** A key that is pressed by mistake throws away nothing that was made or written. */
  const close = () => {
    // It gets into the list, or is here again when the cloud refuses it.
    if (isSaving) return onClose();
    // Unreadable sources go by themselves.
    const isAsBefore = deepEqual({ ...item, sources: [] }, { ...blank, sources: [] });
    const hasWork = saved ? kind.asksForSaved && !isAsBefore : !kind.isBlank(item);
    if (hasWork) setIsLeaving(true);
    else leave();
  };

  const lastSources = useRef<readonly ChatSource[]>([]);
  const isNew = messagesHistory.length === 0 && kind.isBlank(item);
  const makeFirst = useCallback(() => {
    const before = lastSources.current;
    lastSources.current = sources;
    const haveSourcesChanged =
      kind.followsSources && before.length > 0 && idsOf(before) !== idsOf(sources);
    if ((isNew && !isLoading) || haveSourcesChanged) void send('', { isAnew: true });
  }, [kind, sources, isNew, isLoading, send]);

  /** Asks the last question again, or else for a first version. */
  const retry = () => {
    const isAnew = kind.isBlank(item);
    const asked = messagesHistory.findLast(({ role }) => role === 'user')?.text;
    void send(isAnew ? '' : asked, { isAnew });
  };

  const save = async () => {
    const ownerId = item.ownerId || accountId;
    const complete = {
      ...item,
      ...(saved &&
        latest && {
          ...latest,
          ...changedFields(blank, item),
          ...kind.joinTexts?.(blank, item, latest),
        }),
      name: item.name.trim() || t(labels.unnamed),
      ...(ownerId && { ownerId }),
      createdAt: item.createdAt || Date.now(),
    };
    logComposeEvent(kind.savedEvent({ actionType: item.accessType }));
    setIsSaving(true);
    try {
      await onSave(complete);
      work.forget();
      if (isOpen.current) onClose();
    } catch {
      // Whoever saves has told the user.
      setIsSaving(false);
    }
  };

  return (
    <BuilderModal step={step} widths={kind.widths} onClose={close}>
      {step === 'sources' && (
        <SourcesStep
          titleKey={labels.create}
          descriptionKey={labels.description}
          sources={sources}
          contents={builder.contents}
          onAdd={builder.addSource}
          onRemove={builder.removeSource}
          onNext={() => setStep('preview')}
          logComposeEvent={logComposeEvent}
        />
      )}
      {step === 'preview' && (
        <PreviewStep
          title={t(saved ? labels.edit : labels.create)}
          messages={messagesHistory}
          sources={sources}
          onRemoveSource={builder.removeSource}
          onSubmit={(text) => {
            editorRef.current?.flushEdits();
            void send(text);
          }}
          onRetry={isLoading || kind.canBeSaved(item) ? undefined : retry}
          isLoading={isLoading}
          loadingText={t(labels.loading)}
          placeholder={t(labels.chatPlaceholder)}
          onShown={makeFirst}
          canGoOn={!isLoading && kind.canBeSaved(item)}
          isOutdated={isLoading && !kind.isBlank(item)}
          onBack={() => setStep('sources')}
          onNext={() => setStep('save')}
        >
          {kind.renderPreview({ item, isLoading, change, editorRef })}
        </PreviewStep>
      )}
      {step === 'save' && (
        <SaveStep
          labels={kind.saveLabels}
          item={item}
          onDescribe={builder.describe}
          onShare={(accessType) => change({ accessType } as Partial<Item>)}
          onBack={() => setStep('preview')}
          onCancel={
            isSaving ? onClose : saved && !kind.asksForSaved ? leave : () => setIsLeaving(true)
          }
          onSave={() => void save()}
          isSaving={isSaving}
        />
      )}
      <ConfirmationDialog
        isOpen={isLeaving}
        tone="destructive"
        title={t(leaveLabels.title)}
        description={t(leaveLabels.description)}
        primaryButtonText={t(leaveLabels.leave)}
        onPrimaryButtonClick={leave}
        secondaryButtonText={t(leaveLabels.stay)}
        onSecondaryButtonClick={() => setIsLeaving(false)}
      />
    </BuilderModal>
  );
}

function createCommonFields(ownerId: string | undefined) {
  return {
    id: crypto.randomUUID() as string,
    dataId: '',
    name: '',
    description: '',
    sources: [] as ChatSource[],
    messagesHistory: [],
    rev: 0,
    accessType: 'individual' as const,
    isOwned: true,
    ...(ownerId && { ownerId }),
    createdAt: Date.now(),
  };
}

function idsOf(sources: readonly ChatSource[]): string {
  return JSON.stringify(sources.map(getChatSourceUuid));
}
