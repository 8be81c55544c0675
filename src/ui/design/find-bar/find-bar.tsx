import type { KeyboardEvent, ReactNode, Ref } from 'react';
import { IconButton } from '../button/icon-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { ChevronDown, Close, Search } from '../icons/component-glyphs.ts';
import { ChevronUp } from '../icons/glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { TextInput } from '../text-field/text-input.tsx';
import type { TextInputHandle } from '../text-field/text-input-element.tsx';
import * as styles from './find-bar.css.ts';

export type FindMethod = 'keyboard' | 'click';

export interface FindBarProps {
  /** The text that is looked for. */
  value: string;
  onChange: (value: string) => void;
  /** At which of how many places the user is. */
  status?: ReactNode;
  /** The text stands nowhere. */
  isInvalid?: boolean;
  /** Whether there is another place to go to. */
  canGo: boolean;
  /** Enter goes on as well, and Shift+Enter back. Enter comes while `canGo` is false, too. */
  onGo: (step: 1 | -1, method: FindMethod) => void;
  /** Escape closes the bar, too. */
  onClose: (method: FindMethod) => void;
  labels: { field: string; placeholder: string; previous: string; next: string; close: string };
  /** The field. It has the keyboard at first. */
  ref?: Ref<TextInputHandle>;
  /** Where it stands: it floats over what is searched. */
  className?: string;
}

/** Looks for a text in what is on screen, and goes from place to place. */
export function FindBar(props: FindBarProps) {
  const { value, onChange, status, isInvalid, canGo, onGo, onClose, labels, ref } = props;
  const handleKey = (event: KeyboardEvent) => {
    // Enter ends a word of Japanese first.
    if (event.nativeEvent.isComposing) return;
    const isFind = event.key.toLowerCase() === 'f' && (event.ctrlKey || event.metaKey);
    if (event.key === 'Escape') onClose('keyboard');
    else if (event.key === 'Enter') onGo(event.shiftKey ? -1 : 1, 'keyboard');
    // The browser would open its own search.
    else if (!isFind) return;
    event.preventDefault();
    event.stopPropagation();
  };
  const button = (label: string, icon: typeof Close, onClick: () => void, disabled = false) => (
    <IconButton
      variant="borderless"
      size="small"
      aria-label={label}
      disabled={disabled}
      onClick={onClick}
    >
      <UIIcon src={icon} size="small" />
    </IconButton>
  );
  return (
    <search className={joinClasses('tvm-FindBar', styles.bar, props.className)}>
      <TextInput.Container isTransparent className={styles.field}>
        <TextInput.Accessory position="start">
          <UIIcon src={Search} size="small" />
        </TextInput.Accessory>
        <TextInput.Input
          ref={ref}
          autoFocus
          aria-label={labels.field}
          aria-invalid={isInvalid}
          placeholder={labels.placeholder}
          value={value}
          onChange={(event) => onChange(event.currentTarget.value)}
          onKeyDown={handleKey}
        />
      </TextInput.Container>
      <span role="status" className={styles.status}>
        {status}
      </span>
      {button(labels.previous, ChevronUp, () => onGo(-1, 'click'), !canGo)}
      {button(labels.next, ChevronDown, () => onGo(1, 'click'), !canGo)}
      {button(labels.close, Close, () => onClose('click'))}
    </search>
  );
}
FindBar.displayName = 'FindBar';
