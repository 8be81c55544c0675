/*
 * Gathers the changes a user can make to the sections of the current stack into one memoized
 * object. Text changes, creation and deletion each take one of two roads: requests for a single
 * section, or the older mutations of the whole list. The shared section state ties them together:
 * it admits or refuses operations, tracks open title fields and a section being created, and
 * translates between keys and ids. Text changes and deletions whose request fails end in a
 * snackbar with a retry, which runs the same change again from its start.
 */
import { useMemo } from 'react';
import type { StackSection } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject, reportNonFatalErrorSilently } from '#runtime/errors/report.ts';
import { itemsInSection } from '#stack-model/detail/detail-entry.ts';
import { sectionsOf } from '#stack-model/detail/section-list.ts';
import { defaultSectionId, newStackSection } from '#stack-model/sections.ts';
import { isUsableShareId } from '#stack-model/stack.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  stackDetails,
  stackSectionCreateEvent,
  stackSectionDeleteEvent,
  stackSectionTitleEvent,
  useAutoPromoteSuggestedStack,
  useCurrentStack,
  useCurrentStackShareId,
  useLegacyCreateSection,
  useLegacySectionMutations,
  useSectionSortKeysEnabled,
  useSectionState,
  useStackEventReporter,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import {
  type CreatedSection,
  createSectionV2,
  endCreation,
  type NewSection,
  persistCreatedSectionTitle,
} from './create-section.ts';
import { deleteSectionV2 } from './delete-section.ts';
import type { SectionResult } from './section-result.ts';
import { type SectionTextName, updateSectionTextField } from './section-texts.ts';

/** Most sections of a stack, the default one included. */
export const mostSections = 30;

/** UTF-16 code units. */
export const longestSectionTitle = 50;
export const longestSectionDescription = 300;

export interface SectionOperations {
  /** Whether sections can be made, deleted and moved: only one such change is under way at a time. */
  canChangeSections: boolean;
  /**
   * Callers name a section by its key, which also works before the section has an id.
   */
  canEditTitle: (key: string) => boolean;
  /** Opens the field for a section's title. Answers false when that isn't possible now. */
  beginTitleEdit: (key: string) => boolean;
  cancelTitleEdit: (key: string) => void;
  /** These changes show at once. When the cloud refuses, the user learns of it and can try again. */
  submitTitle: (key: string, title: string) => Promise<void>;
  submitDescription: (key: string, description: string) => Promise<void>;
  /**
   * Answers undefined when another section operation is active or when the creation fails on the
   * newer road, so callers must handle a missing section.
   */
  createSection: (
    section: Omit<NewSection, 'shareId' | 'hasSortKeys' | 'afterSectionId'> & {
      /** The key of the section before it. */
      after?: string;
    },
  ) => Promise<CreatedSection | undefined>;
  deleteSection: (section: StackSection, deleteItems: boolean) => Promise<SectionResult>;
}

/** What can be done with the sections of the page's stack, on both roads to the cloud. */
export function useSectionOperations(): SectionOperations {
  const stack = useCurrentStack();
  const shareId = useCurrentStackShareId();
  // Both must hold: with the newer APIs switched on but an unusable share id, changes still take
  // the list road.
  const isV2 = useStacksV2Apis() && isUsableShareId(shareId);
  const hasSortKeys = useSectionSortKeysEnabled();
  // The state object stays the same while its contents change. The version is therefore a
  // dependency of the memo below: without it, canChangeSections, which is read once per build,
  // would go stale.
  const { state, version } = useSectionState(shareId);
  const report = useStackEventReporter(stack);
  const promote = useAutoPromoteSuggestedStack();
  const createInList = useLegacyCreateSection();
  const list = useLegacySectionMutations();

  // biome-ignore lint/correctness/useExhaustiveDependencies: the state changes inside.
  return useMemo(() => {
    const facts = { featureLine: 'stacks' };

    async function changeText(key: string, name: SectionTextName, text: string): Promise<void> {
      // Its presence is what makes updateSectionTextField take the list road and claim all
      // sections instead of one. It is handed over only when isV2 is false.
      const changeList = (sectionId: string) => list.updateSection(sectionId, { [name]: text });
      const result = await updateSectionTextField({
        shareId,
        key,
        name,
        text,
        ...(!isV2 && { changeList }),
      });
      // A "blocked" result matches neither branch: nothing was sent, so there is nothing to report
      // and no retry to offer.
      if (result.status === 'succeeded') {
        if (!isV2) return;
        if (name === 'title') report(stackSectionTitleEvent(facts));
        void promote();
      } else if (result.status === 'failed') {
        reportFailure(result.error);
        offerRetry(t('failed_to_update_stack'), () => void changeText(key, name, text));
      }
    }

    async function remove(section: StackSection, deleteItems: boolean): Promise<SectionResult> {
      const { id: sectionId } = section;
      const detail = stackDetails.getStackPreviewCacheData(shareId);
      // Looks in the cached stack, not at the section passed in, because a retry can run long
      // after the section has gone.
      const isThere = sectionsOf(detail?.stack)?.some(({ id }) => id === sectionId);
      if (!sectionId || sectionId === defaultSectionId || !detail || !isThere) {
        return { status: 'blocked', reason: 'invalid-section' };
      }
      // Only the older road stops the sync of a folder first.
      const isSynced = section.section_folder_sync_data?.folder_sync_enabled === true;
      let result: SectionResult;
      // A synced section takes the list road even when the newer APIs are on.
      if (isV2 && !isSynced) {
        result = await deleteSectionV2({ shareId, sectionId, deleteItems });
        // "refresh" means the cloud has deleted the section and only the reload failed, so it
        // counts as gone here. For the same reason it offers no retry below.
        const isGone =
          result.status === 'succeeded' ||
          (result.status === 'failed' && result.reason === 'refresh');
        if (isGone) {
          report(stackSectionDeleteEvent(facts));
          void promote();
        }
      } else {
        const operation = { scope: 'all-sections', type: 'section-delete', sectionId } as const;
        // The list road has to claim the operation here and release it in the finally below, which
        // also runs when the deletion rejects.
        if (!state.tryBeginSectionOperation(operation))
          return { status: 'blocked', reason: 'operation-active' };
        // Items without an api_file_id drop out, since flatMap flattens the empty array: ids "a",
        // undefined, "b" become ["a", "b"].
        const itemApiFileIds = itemsInSection(detail.items, sectionId).flatMap(
          ({ api_file_id }) => api_file_id ?? [],
        );
        const isGone = await list
          .deleteSection(sectionId, deleteItems ? { itemApiFileIds } : {})
          .finally(() => state.endSectionOperation(operation));
        result = isGone ? { status: 'succeeded' } : { status: 'failed', reason: 'request' };
      }
      if (result.status === 'failed' && result.reason === 'request') {
        reportFailure(result.error);
        const retry = () => void remove(section, deleteItems);
        offerRetry(t('stack_section_delete_request_error'), retry);
      }
      return result;
    }

    return {
      canChangeSections: !state.hasActiveSectionOperation,
      canEditTitle(key) {
        // A section still being created is judged by its own title state: it can be edited unless
        // that title is being saved. Other sections ask whether a title operation could begin now.
        const create = state.getSectionCreateByKey(key);
        if (create) return create.titleState.status !== 'saving';
        // Falls back to the key itself when the state knows no id for it.
        const sectionId = state.getSectionIdForKey(key) ?? key;
        return state.canBeginSectionOperation({
          scope: 'section',
          type: 'section-title',
          sectionId,
        });
      },
      beginTitleEdit: (key) => state.beginTitleEdit(key),
      // Closing the field comes first, then endCreation for the stack, since the cancelled title
      // may belong to a section being created.
      cancelTitleEdit(key) {
        state.cancelSectionTitleEdit(key);
        endCreation(shareId);
      },
      async submitTitle(key, title) {
        // While a creation is active, a title is accepted for that section alone and stored
        // through persistCreatedSectionTitle. Otherwise this is an ordinary rename.
        const create = state.activeSectionCreate;
        if (!create) {
          state.cancelSectionTitleEdit(key);
          // An unchanged title just closes the field and sends no request.
          const isSame = sectionsOf(stackDetails.getStackPreviewCacheData(shareId)?.stack)?.some(
            (section) =>
              section.id === (state.getSectionIdForKey(key) ?? key) && section.title === title,
          );
          if (!isSame) await changeText(key, 'title', title);
          return;
        }
        if (create.key !== key || !state.setSectionCreateDraftTitle(key, title)) return;
        // The retry goes through the ordinary rename, not through the creation again.
        const retry = () => void changeText(key, 'title', title);
        if (await persistCreatedSectionTitle(shareId, key)) report(stackSectionTitleEvent(facts));
        else offerRetry(t('failed_to_update_stack'), retry);
      },
      submitDescription: (key, description) => changeText(key, 'description', description),
      async createSection({ section, after, beginTitleEdit = false }) {
        if (state.hasActiveSectionOperation) return undefined;
        const afterSectionId = after && state.getSectionIdForKey(after);
        if (!isV2) {
          // Fields given by the caller win over the defaults, because they are spread last.
          const made = { ...newStackSection(section.title ?? ''), ...section };
          const creation = createInList(made, afterSectionId);
          // The field opens before the request is awaited, so the user can type meanwhile. If the
          // creation fails, the lines below close it again.
          if (beginTitleEdit && made.id) state.beginTitleEdit(state.getSectionKeyForId(made.id));
          const created = await creation;
          if (!created && made.id) state.cancelSectionTitleEdit(state.getSectionKeyForId(made.id));
          return created && { ...created, key: state.getSectionKeyForId(created.sectionId) };
        }
        // Reported before the request, so creations that then fail are counted too.
        report(stackSectionCreateEvent(facts));
        try {
          const created = await createSectionV2({
            shareId,
            section,
            afterSectionId,
            hasSortKeys,
            beginTitleEdit,
          });
          void promote();
          return created;
        } catch (error) {
          reportFailure(error);
          showSnackbar({ title: t('failed_to_update_stack') });
          return undefined;
        }
      },
      deleteSection: remove,
    };
  }, [shareId, isV2, hasSortKeys, state, version, report, promote, createInList, list]);
}

function offerRetry(title: string, retry: () => void): void {
  showSnackbar({ title, buttons: [{ label: t('retry'), onClick: retry }] });
}

/** The older road reports by itself. */
function reportFailure(error: unknown): void {
  if (error) reportNonFatalErrorSilently(ensureErrorObject(error), 'A change of a section failed');
}
