import { type ReactNode, useState } from 'react';
import type { AssistCustomTemplate } from '#services/compose/contract.ts';
import { useAssistTemplates } from '#ui/features/compose/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { templateKind, uploadedTemplateKind } from '../builder/template-kind.tsx';
import { ToolBuilder } from '../builder/tool-builder.tsx';
import { createTemplateClickEvent } from '../library-events.ts';
import { showFailure, showNotice } from './notices.tsx';

interface TemplateChanges {
  create: () => void;
  /** Makes a template of a document that is one already. */
  upload: () => void;
  /** Only saved templates can be changed. */
  edit: (id: string) => void;
  remove: (id: string) => void;
  /** The dialog. It has to stand in the page. */
  builder: ReactNode;
}

/**
 * Making, changing and deleting templates. What was done is told at once, and what the cloud refused after
 * it.
 *
 * @param onSaved when the list has it. Called with nothing when the cloud has refused a change after all.
 */
export function useTemplateChanges(
  logComposeEvent: LogComposeEvent,
  onSaved?: (template: AssistCustomTemplate | undefined) => void,
): TemplateChanges {
  const { templates, saveTemplate, deleteTemplate } = useAssistTemplates();
  const [edited, setEdited] = useState<AssistCustomTemplate | 'new' | 'uploaded'>();
  const isShown = useIsShown();
  const close = () => setEdited(undefined);
  return {
    create() {
      logComposeEvent(createTemplateClickEvent());
      setEdited('new');
    },
    upload() {
      logComposeEvent(createTemplateClickEvent());
      setEdited('uploaded');
    },
    edit: (id) => setEdited(templates?.find((template) => template.id === id)),
    remove(id) {
      showNotice('compose_assistant_delete_individual_snackbar_message_templates');
      deleteTemplate(id).catch(() => showFailure('delete'));
    },
    builder: edited !== undefined && (
      <ToolBuilder
        kind={edited === 'uploaded' ? uploadedTemplateKind : templateKind}
        saved={typeof edited === 'string' ? undefined : edited}
        latest={
          typeof edited === 'string' ? undefined : templates?.find(({ id }) => id === edited.id)
        }
        onClose={close}
        onSave={async (template) => {
          close();
          showNotice(
            template.accessType === 'team'
              ? 'compose_assistant_save_company_snackbar_message_templates'
              : 'compose_assistant_save_individual_snackbar_message_templates',
          );
          onSaved?.(template);
          const saving = saveTemplate(template);
          saving.catch(() => showFailure('saveTemplate'));
          // A new one stays in the list, whatever the cloud says.
          if (typeof edited === 'string') return;
          try {
            await saving;
          } catch (error) {
            // The template is as it was, and the builder has the changes.
            onSaved?.(undefined);
            if (isShown.current) setEdited((current) => current ?? edited);
            throw error;
          }
        }}
        logComposeEvent={logComposeEvent}
      />
    ),
  };
}
