/*
 * Renders the button that opens the controls menu, decides by flags what the menu offers, and
 * looks after closing it and giving the focus back. The rows report through onSwitch and
 * closeWithDelay. Either one sets isChosen, which lets a typed letter leave the menu for the
 * input, and closeWithDelay also starts the timer kept in closing. These two are refs, so changing
 * them causes no render.
 */
import { type KeyboardEvent, useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { useBreakpoint } from '#ui/design/breakpoints/content-breakpoint.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Sliders } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useFeatureEnabled, useFeatureValue } from '#ui/page/flags/use-feature.ts';
import { latePart } from '#ui/page/late-part.tsx';
import type { AgentPickerOptions } from '../choices/use-agent-picker.ts';
import { useModelPicker } from '../choices/use-model-picker.ts';
import { useWebSearchToggle } from '../choices/use-web-search-toggle.ts';
import * as styles from './pickers.css.ts';

/**
 * The dynamic import is what splits the rows and their submenus off; a static import of that
 * module here would undo it.
 */
const ChatControlsRows = latePart(
  async () => (await import('./chat-controls-rows.tsx')).ChatControlsRows,
);

/** So long the menu shows what was chosen in it. */
const closeDelayMs = 250;

export interface ChatControlsMenuProps extends AgentPickerOptions {
  isTemporaryChatActive?: boolean;
  /** Without it the chat stays what it is. */
  toggleTemporaryChat?: (() => void) | undefined;
  /** Leads to the field for the question, where the user goes on after the menu. */
  focusInput?: () => void;
  disabled?: boolean;
  triggerClassName?: string;
  triggerSize?: IconButtonProps['size'];
  triggerShape?: IconButtonProps['shape'];
}

/** Who answers, by which model, and what they may do for it. */
export function ChatControlsMenu({
  isTemporaryChatActive = false,
  toggleTemporaryChat,
  focusInput,
  disabled = false,
  triggerClassName,
  triggerSize = 'medium',
  triggerShape = 'circular',
  ...options
}: ChatControlsMenuProps) {
  const { t } = useTranslation();
  // Called without reports, as nothing is chosen through this one: it supplies the name on the
  // button.
  const { selectedModelInfo } = useModelPicker();
  const webSearch = useWebSearchToggle();
  const modelPicker = useFeatureValue('vesk_2026_06_24_conversations_model_picker_surface');
  const hasModels = modelPicker === 'VESK' || modelPicker === 'ALL';
  const hasNewModelPicker = useFeatureEnabled('vesk_assist_2026_04_09_new_model_picker');
  const hasAgents = useFeatureEnabled('vesk_chat_2026_02_04_agent_picker');
  const canBeTemporary = useFeatureEnabled('vesk_2025_06_13_assist_incognito_mode');
  const breakpoint = useBreakpoint();
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  // The cleanup reads the ref when the component goes, so it stops the latest timer and no menu is
  // closed after its removal.
  useEffect(() => () => clearTimeout(closing.current), []);
  /** The user has chosen something, and may begin to write. */
  const isChosen = useRef(false);

  // Runs in the capture phase, before the rows get the key. After a choice, a single character
  // such as 'a' or '7' moves the focus to the input and closes the menu. 'Enter' and 'Shift' are
  // longer than one character, and a space or a shortcut with Ctrl, Meta or Alt stays with the
  // menu. An arrow key means the user is moving through the rows again, so letters stay there too
  // until the next choice.
  function writeOn(event: KeyboardEvent, closeMenu: () => void) {
    const { key, ctrlKey, metaKey, altKey } = event;
    if (key.startsWith('Arrow')) isChosen.current = false;
    const isLetter = key.length === 1 && key !== ' ' && !ctrlKey && !metaKey && !altKey;
    if (!focusInput || !isChosen.current || !isLetter) return;
    // The menu would take the letters, and the next space would choose something else unseen.
    event.stopPropagation();
    // At once: the letter goes to whoever has the focus after this.
    focusInput();
    closeMenu();
  }

  const hasTemporary = canBeTemporary && toggleTemporaryChat !== undefined;
  // Returning here is possible because every hook has been called above; a hook below this line
  // would break React's fixed order of calls.
  if (!hasTemporary && !webSearch.isOffered && !hasModels && !hasAgents) return null;
  // With the older picker the button stays an icon, though the rows still offer models.
  const namesModel = hasModels && hasNewModelPicker;
  const label = t(namesModel ? 'chat_controls_tooltip_with_models' : 'chat_controls_tooltip');
  const triggerProps = { 'data-testid': 'chat-control-dropdown', disabled };
  return (
    <Menu.Wrapper
      prepare={ChatControlsRows.prepare}
      closeOnSelection={false}
      onToggle={({ isOpen }) => {
        // Reset on opening and on closing, so a choice made last time doesn't let the first letter
        // typed this time leave the menu.
        isChosen.current = false;
        if (!isOpen) focusInput?.();
      }}
      slideSubmenu={breakpoint === 'tvmBreakpointXsmall' || breakpoint === 'tvmBreakpointSmall'}
    >
      {({ getTriggerProps, getContentProps, closeMenu }) => (
        <>
          {/* The model is a name of its own, which the tooltip explains. */}
          <Tooltip title={label} ariaDescription={namesModel ? label : ''}>
            {namesModel ? (
              <Button
                {...triggerProps}
                variant="borderless"
                withDropdownIcon
                className={joinClasses(styles.trigger, triggerClassName)}
                {...getTriggerProps()}
              >
                {selectedModelInfo?.displayName ?? t('model_picker_button_label')}
              </Button>
            ) : (
              <IconButton
                {...triggerProps}
                aria-label={label}
                variant="transparent"
                size={triggerSize}
                shape={triggerShape}
                className={triggerClassName}
                {...getTriggerProps()}
              >
                <UIIcon src={Sliders} width={18} height={18} />
              </IconButton>
            )}
          </Tooltip>
          <Menu.Content
            {...getContentProps({ onKeyDownCapture: (event) => writeOn(event, closeMenu) })}
            placement="bottom-start"
            minWidth={248}
          >
            <ChatControlsRows
              {...options}
              isTemporaryChatActive={isTemporaryChatActive}
              webSearch={webSearch}
              hasModels={hasModels}
              hasNewModelPicker={hasNewModelPicker}
              hasAgents={hasAgents}
              toggleTemporaryChat={canBeTemporary ? toggleTemporaryChat : undefined}
              onSwitch={() => {
                // Starts no timer: a switch by itself leaves the menu open.
                isChosen.current = true;
              }}
              closeWithDelay={() => {
                isChosen.current = true;
                // A second choice restarts the wait: choices at 0 and 100 ms close the menu once,
                // at about 350 ms.
                clearTimeout(closing.current);
                closing.current = setTimeout(closeMenu, closeDelayMs);
              }}
            />
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
