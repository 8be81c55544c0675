/*
 * Works out whether a stack's sections are shown as grid or list, and changes that for the whole
 * stack or for one section. A choice goes into an atom first, so that the page shows it at once,
 * and is then stored through `show`. The local choice is dropped when the cached stack gives the
 * same result without it, and gives way to the former one when storing fails. Those who can't edit
 * may still choose a view for the whole stack in this window, but not for a single section.
 */
import { deepEqual } from 'fast-equals';
import { atom, useAtom, useStore } from 'jotai';
import { useRef } from 'react';
import type { StackDataUpdate, StackSection } from '#api/records/stack.ts';
import { ensureErrorObject, reportNonFatalErrorSilently } from '#runtime/errors/report.ts';
import { sectionsOf } from '#stack-model/detail/section-list.ts';
import { isUsableShareId } from '#stack-model/stack.ts';
import {
  editStack,
  stackDetails,
  useSectionState,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { changeSection } from './operations/section-texts.ts';
import { updateStackSectionV2 } from './operations/update-section.ts';
import {
  displayLayoutOfView,
  type LocalView,
  layoutOfView,
  resolveSectionView,
  resolveStackPageView,
  type SectionView,
  type StackView,
  withSectionView,
} from './views.ts';

type SectionLayout = StackSection['layout'] & object;

/** What has been chosen in this window, by share id. */
const localViewsAtom = atom<Readonly<Record<string, LocalView | undefined>>>({});

/** How the page's stack shows its items, and changing that: for editors in the cloud as well. */
export function useStackView(sections: readonly StackSection[]) {
  const { stack, shareId, mayEdit } = useStackPage();
  const useV2 = useStacksV2Apis();
  const { state } = useSectionState(shareId);
  const store = useStore();
  const [localViews, setLocalViews] = useAtom(localViewsAtom);
  // A ref and not state: it has to hold back a second change at once, before the next render.
  const isStackViewChanging = useRef(false);
  const local = localViews[shareId];
  const displayLayout = stack?.stack_data?.display_section_layout;

  // Reads the store and not `local` from the render, because `show` compares after waiting, when
  // that value may be out of date.
  const readLocal = () => store.get(localViewsAtom)[shareId];
  const setLocal = (view: LocalView | undefined) =>
    setLocalViews((views) => ({ ...views, [shareId]: view }));

  /** Whether the stack has a view by itself: then the page can follow it, whoever changes it next. */
  function isStored(view: LocalView): boolean {
    const stored = stackDetails.getStackPreviewCacheData(shareId)?.stack;
    const layout = stored?.stack_data?.display_section_layout;
    // Each section must look the same with the local view as without it. If the user chose list
    // and the cached stack still says grid, this is false and the local view stays.
    return (sectionsOf(stored) ?? []).every(
      (one) => resolveSectionView(one, view, layout) === resolveSectionView(one, undefined, layout),
    );
  }

  /** Shows a view and stores it. When that fails, the former one returns, if nothing came since. */
  async function show(next: LocalView, storeIt: () => Promise<unknown>): Promise<void> {
    const before = readLocal();
    setLocal(next);
    try {
      await storeIt();
      // If the user has chosen something else while this was being stored, the newer choice stays.
      if (deepEqual(readLocal(), next) && isStored(next)) setLocal(undefined);
    } catch (error) {
      if (deepEqual(readLocal(), next)) setLocal(before);
      // The error ends here and isn't thrown on, so both setters get to the line that releases
      // their lock.
      reportNonFatalErrorSilently(ensureErrorObject(error), 'A view of a stack was not stored');
    }
  }

  const displayUpdate = (view: StackView) => {
    // For "mixed" this is the "none" layout, which lets the sections' own layouts count again.
    const layout = displayLayoutOfView[view];
    return { field: { '.tag': 'display_section_layout', display_section_layout: layout } };
  };
  const sendUpdates = (updates: readonly StackDataUpdate[]) =>
    editStack({ stack: stackDetails.getStackPreviewCacheData(shareId)?.stack, useV2, updates });

  /** @param layouts by section id, of those that get another one. */
  async function storeSectionViews(
    layouts: ReadonlyMap<string, SectionLayout>,
    clearsDisplay: boolean,
  ): Promise<void> {
    const updates: StackDataUpdate[] = clearsDisplay ? [displayUpdate('mixed')] : [];
    if (!useV2 || !isUsableShareId(shareId)) {
      const all = sectionsOf(stackDetails.getStackPreviewCacheData(shareId)?.stack) ?? [];
      // This way sends the full list of sections, so those without a new layout go along as they
      // are.
      const changed = all.map((one) => {
        const layout = layouts.get(one.id ?? '');
        return layout ? { ...one, layout } : one;
      });
      const field = { '.tag': 'section_data_update', sections: changed };
      // Put in front, so that the sections' own layouts come before the clearing of the stack's in
      // the list of updates.
      if (layouts.size > 0) updates.unshift({ field });
      if (updates.length > 0) await sendUpdates(updates);
      return;
    }
    // The requests run side by side, and all are waited for, so a failure is handled only when
    // none is still under way. When there is nothing to clear, the last entry is `false`, which
    // counts as fulfilled.
    const results = await Promise.allSettled([
      ...[...layouts].map(async ([id, layout]) => {
        const answered = await updateStackSectionV2(shareId, id, { layout });
        changeSection(shareId, id, (one) => ({ ...one, layout: answered.layout ?? layout }));
      }),
      clearsDisplay && sendUpdates(updates),
    ]);
    const failure = results.find(({ status }) => status === 'rejected');
    if (failure?.status === 'rejected') {
      // Some of them may be stored.
      void stackDetails.invalidateStackCaches(shareId);
      // Passes the failure to `show`, which brings the former view back.
      throw failure.reason;
    }
  }

  return {
    stackView: resolveStackPageView(sections, local, displayLayout),
    viewOf: (section: StackSection) => resolveSectionView(section, local, displayLayout),

    /** Shows all sections in one view, or each in its own. */
    async setStackView(view: StackView): Promise<void> {
      // For "mixed", both the local choice and the stack's layout are left out, so each section
      // shows its own layout, or a list if it has none.
      const next: LocalView =
        view === 'mixed'
          ? {
              kind: 'mixed',
              views: Object.fromEntries(
                sections.map((one) => [
                  one.id ?? '',
                  resolveSectionView(one, undefined, undefined),
                ]),
              ),
            }
          : { kind: 'uniform', view };
      // Nothing is sent here: the choice then counts in this window only.
      if (!mayEdit || !stack?.namespace_id) return setLocal(next);
      if (isStackViewChanging.current) return;
      isStackViewChanging.current = true;
      await show(next, () => sendUpdates([displayUpdate(view)]));
      isStackViewChanging.current = false;
    },

    async setSectionView(sectionId: string, view: SectionView): Promise<void> {
      const section = sections.find(({ id }) => id === sectionId);
      if (!section || !mayEdit) return;
      // With V2 one section is updated by itself. Otherwise the whole list is written, so the
      // operation has to claim all sections.
      const scope = useV2 ? 'section' : 'all-sections';
      const operation = { scope, type: 'section-layout', sectionId } as const;
      if (!state.tryBeginSectionOperation(operation)) return;
      const current = resolveSectionView(section, readLocal(), displayLayout);
      const next = withSectionView(sections, [sectionId, view], readLocal(), displayLayout);
      const layout = layoutOfView[view];
      // Compares with the stored layout and not with what is shown: a section stored as list can
      // appear as grid because of the stack.
      const isOther = section.layout?.['.tag'] !== layout['.tag'];
      // One for the whole stack would hide the section's own.
      const isUniform = /grid|list/.test(displayLayout?.['.tag'] ?? '');
      // Say the stack is set to grid and the section is stored as list. Choosing list changes no
      // layout of the section, but grid is what it shows, so the stack's layout has to go.
      const clearsDisplay = isUniform && (isOther || current !== view);
      const layouts = new Map<string, SectionLayout>(isOther ? [[sectionId, layout]] : []);
      if (clearsDisplay) {
        // The others had theirs from the stack, and keep it for everybody.
        for (const one of sectionsOf(stack) ?? sections) {
          const shown = resolveSectionView(one, undefined, displayLayout);
          const isKept = shown === resolveSectionView(one, undefined, undefined);
          // With the stack on grid, a section stored as list gets grid written as its own layout.
          // One stored as grid needs no update.
          if (one.id && one.id !== sectionId && !isKept) layouts.set(one.id, layoutOfView[shown]);
        }
      }
      await show(next, () => storeSectionViews(layouts, clearsDisplay));
      state.endSectionOperation(operation);
    },
  };
}
