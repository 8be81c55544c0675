/*
 * Lays out the menu's content from what its owner has decided: up to two switches, then the
 * submenus for model and agent. A switch reports to the menu and calls its toggle, while the
 * submenus get the remaining props and do their own picking and delayed closing. A group with
 * nothing to offer is left out together with its segment.
 */
import { MessageCircleDashed } from 'lucide-react';
import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Globe } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { AgentPickerOptions } from '../choices/use-agent-picker.ts';
import type { useWebSearchToggle } from '../choices/use-web-search-toggle.ts';
import { AgentSelectorSubmenu } from './agent-selector-submenu.tsx';
import { useSubmenuPlacement } from './menu-parts.tsx';
import { ClassicModelSelectorSubmenu, ModelSelectorSubmenu } from './model-selector-submenu.tsx';
import * as styles from './pickers.css.ts';

const Temporary = createGlyph(MessageCircleDashed);

export interface ChatControlsRowsProps extends AgentPickerOptions {
  isTemporaryChatActive: boolean;
  /** Without it the chat stays what it is. */
  toggleTemporaryChat: (() => void) | undefined;
  /**
   * Handed down from the menu, which uses the same result to decide whether to show itself.
   */
  webSearch: ReturnType<typeof useWebSearchToggle>;
  hasModels: boolean;
  hasNewModelPicker: boolean;
  hasAgents: boolean;
  /**
   * Called on each flip of a switch; it marks that something was chosen and leaves the menu open.
   */
  onSwitch: () => void;
  /** Closes the whole menu when the user has seen what they have chosen. */
  closeWithDelay: () => void;
}

/** What the menu of a question offers. */
export function ChatControlsRows({
  isTemporaryChatActive,
  toggleTemporaryChat,
  webSearch,
  hasModels,
  hasNewModelPicker,
  hasAgents,
  onSwitch,
  ...submenuProps
}: ChatControlsRowsProps) {
  const { t } = useTranslation();
  // Both submenus take the same props. An onSelectAgent goes along in submenuProps, but the model
  // picker doesn't read it.
  const ModelSubmenu = hasNewModelPicker ? ModelSelectorSubmenu : ClassicModelSelectorSubmenu;
  return (
    <>
      {toggleTemporaryChat && (
        <Menu.Segment>
          <Switch
            icon={Temporary}
            isOn={isTemporaryChatActive}
            onToggle={() => {
              // Marks the choice, so that a letter typed next goes to the input.
              onSwitch();
              toggleTemporaryChat();
            }}
            about={t('chat_controls_temporary_chat_tooltip')}
          >
            {t('chat_controls_temporary_chat')}
          </Switch>
        </Menu.Segment>
      )}
      {webSearch.isOffered && (
        <Menu.Segment>
          <Switch
            icon={Globe}
            isOn={webSearch.isWebSearchActive}
            onToggle={() => {
              onSwitch();
              webSearch.toggleWebSearch();
            }}
            about={t('chat_controls_web_search_tooltip')}
          >
            {t('chat_controls_web_search')}
          </Switch>
        </Menu.Segment>
      )}
      {(hasModels || hasAgents) && (
        <Menu.Segment>
          {hasModels && <ModelSubmenu {...submenuProps} />}
          {hasAgents && <AgentSelectorSubmenu {...submenuProps} />}
        </Menu.Segment>
      )}
    </>
  );
}

interface SwitchProps {
  icon: Glyph;
  isOn: boolean;
  onToggle: () => void;
  about: string;
  children: ReactNode;
}

/**
 * The whole row is the control: a click on it calls onToggle, while the Toggle on the right is
 * read-only and mirrors isOn. The role and aria-checked give the same state to assistive
 * technology.
 */
function Switch({ icon, isOn, onToggle, about, children }: SwitchProps) {
  const { tooltipPlacement } = useSubmenuPlacement();
  return (
    <Tooltip title={about} placement={tooltipPlacement}>
      <Menu.SelectItem
        role="menuitemcheckbox"
        aria-checked={isOn}
        withLeftAccessory={<UIIcon src={icon} size="small" className={styles.quiet} />}
        withRightAccessory={<Toggle readOnly checked={isOn} />}
        onClick={onToggle}
      >
        {children}
      </Menu.SelectItem>
    </Tooltip>
  );
}
