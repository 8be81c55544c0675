import { $isLinkNode } from '@lexical/link';
import { $findMatchingParent } from '@lexical/utils';
import { $getSelection, $isRangeSelection } from 'lexical';
import { type KeyboardEvent, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { toLink } from '../markdown/safe-link.ts';
import * as styles from './toolbars.css.ts';

interface LinkFieldProps {
  value: string;
  onChange: (value: string) => void;
  /** Gets null where the link is to go, and undefined when all is to stay as it is. */
  onEnd: (address: string | null | undefined, isByKey: boolean) => void;
}

/** Asks where the selected text leads. */
export function LinkField({ value, onChange, onEnd }: LinkFieldProps) {
  const { t } = useTranslation();
  const hasEnded = useRef(false);
  const end = (isByKey: boolean, isCancelled = false) => {
    // Leaving the field follows on every key that ends it.
    if (hasEnded.current) return;
    hasEnded.current = true;
    const address = value.trim() ? toLink(value) : null;
    onEnd(isCancelled ? undefined : address, isByKey);
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return;
    if (event.key !== 'Enter' && event.key !== 'Escape') return;
    event.preventDefault();
    event.stopPropagation();
    end(true, event.key === 'Escape');
  };
  const label = t('compose_editor_toolbar_action_enter_link');
  return (
    <TextInput.Container size="small" isTransparent className={styles.linkField}>
      <TextInput.Input
        autoFocus
        aria-label={label}
        placeholder={label}
        value={value}
        onChange={(event) => onChange(event.currentTarget.value)}
        onKeyDown={onKeyDown}
        onBlur={() => end(false)}
      />
    </TextInput.Container>
  );
}

/** Undefined while nothing is selected; without an address when no link is. */
export function $findSelectedLink(): { url?: string } | undefined {
  const selection = $getSelection();
  if (!$isRangeSelection(selection)) return undefined;
  const link = $findMatchingParent(selection.anchor.getNode(), $isLinkNode);
  return link ? { url: link.getURL() } : {};
}
