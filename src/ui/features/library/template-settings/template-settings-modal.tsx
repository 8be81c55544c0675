/*
 * Shows the templates in a dialog of their own, with the list on one side and the details of the
 * chosen one on the other. The chosen id is the state that links them: the list sets it, and the
 * template is looked up by it in the current items on each render. A narrow window has room for
 * one of the two, so choosing a template replaces the list and going back clears the id. Changes
 * go through `useTemplateChanges`, as in the library's templates tab.
 */
import { useMemo, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { useIsNarrowWindow } from '#ui/design/breakpoints/window-size.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { useAssistTemplates, useSharedListState } from '#ui/features/compose/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { sortTemplates } from '../items/library-item.ts';
import { TemplateDetailView } from '../items/template-detail-view.tsx';
import { useTemplateChanges } from '../modal/use-template-changes.tsx';
import * as styles from './templates-list.css.ts';
import { TemplatesList } from './templates-list.tsx';

export interface TemplateSettingsModalProps {
  /** The template that the draft is written by, which is shown first. */
  currentTemplateId?: string | undefined;
  onUseTemplate: (id: string, name: string) => void;
  /**
   * The dialog is rendered as open throughout, so the owner has to stop rendering it when this is
   * called.
   */
  onClose: () => void;
}

/** All templates beside the one that is looked at. Stands below a `ComposeAnalyticsContextProvider`. */
export function TemplateSettingsModal({
  currentTemplateId,
  onUseTemplate,
  onClose,
}: TemplateSettingsModalProps) {
  const { t } = useTranslation();
  // Decides the layout on each render, but the first choice just once, since `useState` reads its
  // argument on the first render. Widening the window later does not choose a template.
  const isNarrow = useIsNarrowWindow();
  const { templates, defaultTemplates } = useAssistTemplates();
  // The order matters beyond the list: in a wide window without a current template, the first item
  // is the one shown at the start.
  const items = useMemo(
    () => sortTemplates(templates ?? [], defaultTemplates),
    [templates, defaultTemplates],
  );
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_templates_pane',
  });
  // No `onSaved` is passed, so a template that was just made joins the list without being chosen.
  const { create, edit, remove, builder } = useTemplateChanges(logComposeEvent);
  useSharedListState('templates');
  // Side by side, there is one to be seen from the first on.
  const [chosenId, setChosenId] = useState(
    currentTemplateId || (isNarrow ? undefined : items[0]?.id),
  );
  // When it goes, no other one takes its place below the pointer.
  const shown = items.find(({ id }) => id === chosenId);
  // In a narrow window the details replace the list as soon as `shown` is found; after a deletion
  // it is undefined and the list returns. A wide window keeps both panes, the right one empty if
  // need be. The `key` on the details gives each template a fresh view, so no state is carried
  // over from the one before.
  return (
    <Modal
      open
      isCentered
      width={1083}
      withCloseButton={t('close_modal_aria')}
      aria-label={t('ai_tool_library_templates_tab_title')}
      aria-labelledby={undefined}
      onRequestClose={onClose}
    >
      <div className={styles.settings}>
        {!(isNarrow && shown) && (
          <div className={styles.list} data-is-alone={isNarrow}>
            <TemplatesList
              templates={items}
              selectedId={shown?.id}
              currentId={currentTemplateId}
              onSelect={setChosenId}
              onCreate={create}
              onEdit={edit}
            />
          </div>
        )}
        {(shown || !isNarrow) && (
          <div className={styles.preview}>
            {shown && (
              <TemplateDetailView
                key={shown.id}
                template={shown}
                onBack={isNarrow ? () => setChosenId(undefined) : undefined}
                onEdit={() => edit(shown.id)}
                onDelete={remove}
                onUse={(id, name) => {
                  // The choice is handed over first, while the dialog still stands.
                  onUseTemplate(id, name);
                  onClose();
                }}
              />
            )}
          </div>
        )}
      </div>
      {builder}
    </Modal>
  );
}
