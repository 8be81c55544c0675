import { i18n, type PlainMessageKey } from '#i18n/i18n.ts';
import { CircleCheck, CircleX } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

/** Says what has become of a template or a tone. */
export function showNotice(text: PlainMessageKey, kind: 'success' | 'error' = 'success'): void {
  showSnackbar({
    title: i18n.t(text),
    accessory: <UIIcon src={kind === 'success' ? CircleCheck : CircleX} size="small" />,
    timeoutMs: 3000,
    // A new template comes with a question.
    takesFocus: false,
  });
}

/** What could fail without a word of the assistant. */
const failures = {
  answer: 'compose_generic_error',
  delete: 'ai_tool_library_delete_failed',
  saveTemplate: 'ai_tool_library_template_save_failed',
  saveTone: 'ai_tool_library_tone_save_failed',
} as const;

export const showFailure = (what: keyof typeof failures) => showNotice(failures[what], 'error');
