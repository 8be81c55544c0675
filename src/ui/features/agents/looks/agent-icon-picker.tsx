/*
 * Shows an agent's sign as a button that opens a popover with emojis and a row of colours. The
 * agent's looks belong to the parent: each choice goes out through `onChange` and comes back as
 * props, and only whether the popover is open is kept here. Choosing an emoji closes the popover,
 * while choosing a colour leaves it open so that others can be tried.
 */
import { useRef, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { stackColors } from '#ui/design/stack-sign/stack-colors.ts';
import { StackSign } from '#ui/design/stack-sign/stack-sign.tsx';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { EmojiPicker, noSign } from '#ui/features/stack-page/entry.ts';
import * as styles from './agent-icon-picker.css.ts';
import { defaultAgentIcon } from './default-agent-icon.ts';
import { stepFocus } from './step-focus.ts';

/**
 * The place in this list is the value that is stored and passed to `stackColors`, so 0 is grey and
 * 8 is purple. Another order would give agents' colours the wrong names.
 */
const colorNames: readonly PlainMessageKey[] = [
  ...(['stack_color_grey', 'stack_color_blue', 'stack_color_cyan', 'stack_color_green'] as const),
  ...(['stack_color_yellow', 'stack_color_orange', 'stack_color_red'] as const),
  ...(['stack_color_magenta', 'stack_color_purple'] as const),
];

export interface AgentIconPickerProps {
  /** An emoji; empty for the one of agents without their own. */
  icon: string;
  /** The place of the colour in the palette. */
  color: number;
  /**
   * Carries only what has changed: an emoji comes without a colour, and a colour without an emoji.
   * An empty `icon` means going back to the default one.
   */
  onChange: (looks: { icon?: string; color?: number }) => void;
  isDisabled?: boolean;
}

/** The sign of an agent, which opens what it can be changed to. */
export function AgentIconPicker({
  icon,
  color,
  onChange,
  isDisabled = false,
}: AgentIconPickerProps) {
  const { t } = useTranslation();
  const { mode } = useTheme();
  const triggerRef = useRef<HTMLButtonElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  // Gives the keyboard back to the trigger, since the emoji that had it goes away with the
  // popover. `noSign` is stored as an empty string, for which the trigger shows the default icon.
  const choose = (chosen: string) => {
    setIsOpen(false);
    triggerRef.current?.focus({ preventScroll: true });
    onChange({ icon: chosen === noSign ? '' : chosen });
  };
  // Tab reaches one swatch only: the checked one, or the first when `color` has no name, as with
  // 12. Arrow keys move on from there, and the click on what `stepFocus` returns chooses that
  // colour at once. From the last of nine, ArrowRight gives (8 + 1 + 9) % 9 = 0, the first.
  return (
    <Popover
      open={isOpen}
      onToggle={setIsOpen}
      placement="bottom-start"
      offsetDistance={8}
      closeOnOutsideClick
      spacing="medium"
      withMotion={popoverMotion}
    >
      <Popover.Trigger asChild>
        <StylelessButton
          ref={triggerRef}
          className={styles.trigger}
          disabled={isDisabled}
          aria-label={t('assistant_ai_tool_icon')}
        >
          <StackSign size={56} color={color}>
            {icon || defaultAgentIcon}
          </StackSign>
        </StylelessButton>
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={t('assistant_ai_tool_icon')} maxWidth={344}>
          <Popover.Body>
            <div className={styles.picker}>
              <EmojiPicker hasOnlyEmoji value={icon} onChoose={choose} />
            </div>
            <div
              role="radiogroup"
              className={styles.colors}
              aria-label={t('assistant_ai_tool_icon_background')}
              onKeyDown={(event) => stepFocus(event)?.click()}
            >
              {colorNames.map((name, index) => (
                <StylelessButton
                  key={name}
                  role="radio"
                  className={styles.color}
                  aria-checked={index === color}
                  aria-label={t(name)}
                  title={t(name)}
                  tabIndex={index === color || (index === 0 && !colorNames[color]) ? 0 : -1}
                  style={{ background: stackColors(index)[mode].tile }}
                  onClick={() => onChange({ color: index })}
                />
              ))}
            </div>
          </Popover.Body>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
