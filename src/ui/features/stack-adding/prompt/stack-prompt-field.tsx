/*
 * Takes a line of text saying what a stack should hold and hands it to the progress page. The text
 * lives in an atom for each share id, so it outlasts this component. Sending stores the prompt in
 * memory under a new request id and puts only that id in the address.
 */
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ArrowUp, Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import type { StackPrompt } from './create-stack-from-prompt.ts';
import * as styles from './prompt.css.ts';
import { storePrompt } from './prompt-creations.ts';
import { useUnsentPrompt } from './unsent-prompt.ts';

/**
 * These travel with the prompt unchanged; `shareId` also decides which unsent text the field
 * shows.
 */
export interface StackPromptFieldProps
  extends Pick<StackPrompt, 'into' | 'shareId' | 'hasDescription'> {
  onFocusChange?: (hasFocus: boolean) => void;
}

/** In a stack without anything: the assistant fills it with what the user asks for here, or makes it. */
export function StackPromptField({
  into,
  shareId,
  hasDescription,
  onFocusChange,
}: StackPromptFieldProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const [text, setText] = useUnsentPrompt(shareId ?? '');
  // Trimmed for checking and sending only: the input keeps its spaces while the user types.
  const prompt = text.trim();
  return (
    <form
      className={styles.field}
      onSubmit={(event) => {
        // A native submit would reload the page and lose the prompts, which are held in memory.
        event.preventDefault();
        if (!prompt) return;
        // Emptied before leaving, because a failed prompt is put in front of whatever the field
        // holds: "buoys" would come back as "buoys buoys".
        setText('');
        const requestId = storePrompt({ prompt, into, shareId, hasDescription });
        void navigate(`/stack-creation-progress/${requestId}`);
      }}
    >
      <TextInput.Container size="large">
        <TextInput.Accessory position="start">
          <UIIcon src={Sparkles} width={16} height={16} />
        </TextInput.Accessory>
        <TextInput.Input
          data-testid="StackPromptField"
          aria-label={t('omnibox_placeholder_organize_content')}
          placeholder={t('omnibox_placeholder_organize_content')}
          value={text}
          onFocus={() => onFocusChange?.(true)}
          onBlur={() => onFocusChange?.(false)}
          onChange={({ currentTarget }) => setText(currentTarget.value)}
        />
        <TextInput.Accessory position="end">
          <IconButton
            type="submit"
            variant="primary"
            size="small"
            disabled={!prompt}
            aria-label={t('create_stack')}
          >
            <UIIcon src={ArrowUp} />
          </IconButton>
        </TextInput.Accessory>
      </TextInput.Container>
    </form>
  );
}
