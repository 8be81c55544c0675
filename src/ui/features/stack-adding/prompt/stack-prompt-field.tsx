import { useEffect, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ArrowUp, Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import type { StackPrompt } from './create-stack-from-prompt.ts';
import * as styles from './prompt.css.ts';
import { storePrompt } from './prompt-creations.ts';

export interface StackPromptFieldProps extends Pick<StackPrompt, 'into' | 'shareId'> {
  /** Told when something stands in the field, and when nothing does any more. */
  onWritingChange?: (isWriting: boolean) => void;
}

/** In a stack without anything: the assistant fills it with what the user asks for here, or makes it. */
export function StackPromptField({ into, shareId, onWritingChange }: StackPromptFieldProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { state } = useLocation();
  const [text, setText] = useState(() =>
    isRecord(state) && typeof state.prompt === 'string' ? state.prompt : '',
  );
  const prompt = text.trim();
  const isWriting = prompt !== '';
  useEffect(() => onWritingChange?.(isWriting), [isWriting, onWritingChange]);
  return (
    <form
      className={styles.field}
      onSubmit={(event) => {
        event.preventDefault();
        if (prompt)
          void navigate(`/stack-creation-progress/${storePrompt({ prompt, into, shareId })}`);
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
