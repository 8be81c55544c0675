/*
 * Fills the general library tab with templates and connects its actions to the code that changes
 * them. Saved and default templates are merged into one sorted list, and `AIToolLibraryTab` gets
 * it together with functions that draw a card and the details. Create, upload, edit and delete go
 * to `useTemplateChanges`, whose dialog is rendered beside the tab.
 */
import { useMemo } from 'react';
import type { AssistCustomTemplate } from '#services/compose/contract.ts';
import { useAssistTemplates } from '#ui/features/compose/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { sortTemplates } from '../items/library-item.ts';
import { TemplateCard } from '../items/template-card.tsx';
import { TemplateDetailView } from '../items/template-detail-view.tsx';
import { templateCardClickEvent } from '../library-events.ts';
import { AIToolLibraryTab } from './ai-tool-library-tab.tsx';
import * as styles from './library.css.ts';
import { useTemplateChanges } from './use-template-changes.tsx';

/**
 * `TonesTab` takes these props too, so a change here reaches both tabs.
 */
export interface LibraryTabOwner {
  /** The template or tone that the draft is written by. */
  currentId: string | undefined;
  onUse: (id: string, name: string) => void;
  logComposeEvent: LogComposeEvent;
}

const labels = {
  title: 'ai_tool_library_templates_tab_title',
  description: 'ai_tool_library_templates_tab_description',
  create: 'ai_tool_library_create_template',
  upload: 'ai_tool_library_upload_template',
  search: 'ai_tool_library_search_templates',
  filters: {
    your: 'ai_tool_library_your_templates',
    company: 'ai_tool_library_company_templates',
    vesk: 'ai_tool_library_vesk_templates',
  },
} as const;
/**
 * Stands outside the component so that the tab gets the same array on each render. A template is
 * also found by its description, a tone by its name alone.
 */
const searchFields = ['name', 'description'] as const;

export interface TemplatesTabProps extends LibraryTabOwner {
  /** Called when the list has the template, and with nothing when the cloud has refused a change after all. */
  onSaved: (template: AssistCustomTemplate | undefined) => void;
}

export function TemplatesTab({ currentId, onUse, onSaved, logComposeEvent }: TemplatesTabProps) {
  // `templates` can be undefined. The list then consists of the default templates, and the saved
  // ones join them when the value arrives.
  const { templates, defaultTemplates } = useAssistTemplates();
  const items = useMemo(
    () => sortTemplates(templates ?? [], defaultTemplates),
    [templates, defaultTemplates],
  );
  // The hook keeps which template is being edited in state of its own. `builder` therefore has to
  // come from the same call as `create`, `upload` and `edit`: a second call would have separate
  // state, and its dialog would not open.
  const { create, upload, edit, remove, builder } = useTemplateChanges(logComposeEvent, onSaved);
  return (
    <>
      <AIToolLibraryTab
        kind="templates"
        items={items}
        searchFields={searchFields}
        labels={labels}
        gridClassName={styles.templateGrid}
        renderCard={(template, onClick) => (
          <TemplateCard
            template={template}
            isSelected={template.id === currentId}
            onClick={onClick}
          />
        )}
        renderDetails={(template, actions) => (
          <TemplateDetailView template={template} {...actions} />
        )}
        onOpen={() => logComposeEvent(templateCardClickEvent())}
        onCreate={create}
        onUpload={upload}
        onEdit={({ id }) => edit(id)}
        onUse={onUse}
        onDelete={remove}
      />
      {builder}
    </>
  );
}
