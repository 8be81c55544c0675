/*
 * Renders two native selects, one for the variant and one for the prompt, with a short note beside
 * them. It holds no state: the parent passes in the current choice and the unfiltered prompt list,
 * choosePrompts narrows that list on each render, and a new choice goes back up through the two
 * callbacks.
 */
import { Select } from '#ui/design/select/select.tsx';
import * as styles from './lab.css.ts';
import {
  choosePrompts,
  type PromptKind,
  type PromptVariant,
  type ServerPrompt,
} from './server-prompts.ts';

export interface PromptSourcePickerProps {
  kind: PromptKind;
  variant: PromptVariant;
  /**
   * Ought to be the id of a prompt that passes the filter for kind and variant. It is ignored when
   * the filter leaves nothing, and the select then shows its disabled "(no prompts)" entry.
   */
  sourceId: string;
  serverPrompts: readonly ServerPrompt[];
  isLoading: boolean;
  error: Error | null;
  onVariantChange: (variant: PromptVariant) => void;
  onSourceChange: (id: string) => void;
  variantSelectAriaLabel: string;
  sourceSelectAriaLabel: string;
}

/** Which of the cloud's prompts is tried out. */
export function PromptSourcePicker({
  kind,
  variant,
  sourceId,
  serverPrompts,
  isLoading,
  error,
  onVariantChange,
  onSourceChange,
  variantSelectAriaLabel,
  sourceSelectAriaLabel,
}: PromptSourcePickerProps) {
  const prompts = choosePrompts(serverPrompts, kind, variant);
  const isEmpty = prompts.length === 0;
  // Later assignments win, so loading hides an error and an error hides the empty note. While the
  // first load runs the list is empty too, and in another order it would read as if the server had
  // no prompts.
  let note = isEmpty ? `No ${variant} prompts on the server.` : '';
  if (error) note = error.message;
  if (isLoading) note = 'Loading server prompts...';
  return (
    <div className={styles.row}>
      <span>Source:</span>
      <Select
        id={`${kind}-prompt-variant`}
        isNative
        size="small"
        aria-label={variantSelectAriaLabel}
        value={variant}
        onChange={(value) => onVariantChange(value === 'agentic' ? 'agentic' : 'legacy')}
      >
        <Select.Option value="legacy">Legacy</Select.Option>
        <Select.Option value="agentic">Agentic</Select.Option>
      </Select>
      <Select
        id={`${kind}-prompt-source`}
        isNative
        size="small"
        aria-label={sourceSelectAriaLabel}
        value={isEmpty ? '' : sourceId}
        disabled={isEmpty}
        onChange={onSourceChange}
      >
        {isEmpty ? (
          <Select.Option value="" disabled>
            (no prompts)
          </Select.Option>
        ) : (
          prompts.map(({ prompt_id: id = '', is_overridden: isOverridden }) => (
            <Select.Option key={id} value={id}>
              {isOverridden ? `${id} [overridden]` : id}
            </Select.Option>
          ))
        )}
      </Select>
      {note && <span className={styles.detail}>{note}</span>}
    </div>
  );
}
