/*
 * Shows an opened template, with its content in a Markdown editor that can't be edited.
 * ItemDetails receives the actions and builds the header, buttons and deletion dialog around it,
 * while Paper watches the text that the editor writes and marks the placeholders.
 */
import { tagged } from '#runtime/logging/logger.ts';
import { MarkdownEditor } from '#ui/features/editor/entry.ts';
import { type ItemActions, ItemDetails } from './item-details.tsx';
import type { LibraryTemplate } from './library-item.ts';
import { Paper } from './paper.tsx';

const log = tagged('TemplateDetailView');
/**
 * Passes on only the error's name, since a message could quote the template.
 */
const logError = (error: Error) => log.errorRemoteNoPii('The preview failed', error.name);

/**
 * Without "as const" these would be plain strings and not fit PlainMessageKey.
 */
const labels = {
  use: 'ai_tool_library_use_template',
  edit: 'ai_tool_library_edit_template',
  deleteTitle: 'assist_delete_templates_confirm_title',
  deleteDescription: 'assist_delete_templates_confirm_description',
} as const;

/** A template as its drafts will look. */
export function TemplateDetailView({
  template,
  ...actions
}: ItemActions & { template: LibraryTemplate }) {
  // The key gives each template a fresh editor instead of reusing the previous one's state.
  return (
    <ItemDetails
      {...actions}
      item={template}
      description={template.description}
      labels={labels}
      hasPlace
    >
      <Paper>
        <MarkdownEditor
          key={template.id}
          namespace="TemplatePreview"
          editable={false}
          content={template.templateContent}
          onError={logError}
        />
      </Paper>
    </ItemDetails>
  );
}
