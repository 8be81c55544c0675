import { MessageCircleDashed } from 'lucide-react';
import { type ReactNode, useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { useBreakpoint } from '#ui/design/breakpoints/content-breakpoint.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Globe, Sliders } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useFeatureEnabled, useFeatureValue } from '#ui/page/flags/use-feature.ts';
import type { AgentPickerOptions } from '../choices/use-agent-picker.ts';
import { useModelPicker } from '../choices/use-model-picker.ts';
import { useWebSearchToggle } from '../choices/use-web-search-toggle.ts';
import { AgentSelectorSubmenu } from './agent-selector-submenu.tsx';
import { useSubmenuPlacement } from './menu-parts.tsx';
import { ClassicModelSelectorSubmenu, ModelSelectorSubmenu } from './model-selector-submenu.tsx';
import * as styles from './pickers.css.ts';

const Temporary = createGlyph(MessageCircleDashed);

/** So long the menu shows what was chosen in it. */
const closeDelayMs = 250;

export interface ChatControlsMenuProps extends AgentPickerOptions {
  isTemporaryChatActive?: boolean;
  /** Without it the chat stays what it is. */
  toggleTemporaryChat?: (() => void) | undefined;
  disabled?: boolean;
  triggerClassName?: string;
  triggerSize?: IconButtonProps['size'];
  triggerShape?: IconButtonProps['shape'];
}

/** Who answers, by which model, and what they may do for it. */
export function ChatControlsMenu({
  isTemporaryChatActive = false,
  toggleTemporaryChat,
  disabled = false,
  triggerClassName,
  triggerSize = 'medium',
  triggerShape = 'circular',
  ...options
}: ChatControlsMenuProps) {
  const { t } = useTranslation();
  const { selectedModelInfo } = useModelPicker();
  const webSearch = useWebSearchToggle();
  const modelPicker = useFeatureValue('vesk_2026_06_24_conversations_model_picker_surface');
  const hasModels = modelPicker === 'VESK' || modelPicker === 'ALL';
  const hasNewModelPicker = useFeatureEnabled('vesk_assist_2026_04_09_new_model_picker');
  const hasAgents = useFeatureEnabled('vesk_chat_2026_02_04_agent_picker');
  const canBeTemporary = useFeatureEnabled('vesk_2025_06_13_assist_incognito_mode');
  const breakpoint = useBreakpoint();
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(closing.current), []);

  const hasTemporary = canBeTemporary && toggleTemporaryChat !== undefined;
  if (!hasTemporary && !webSearch.isOffered && !hasModels && !hasAgents) return null;
  const namesModel = hasModels && hasNewModelPicker;
  const label = t(namesModel ? 'chat_controls_tooltip_with_models' : 'chat_controls_tooltip');
  const triggerProps = { 'data-testid': 'chat-control-dropdown', disabled };
  const ModelSubmenu = hasNewModelPicker ? ModelSelectorSubmenu : ClassicModelSelectorSubmenu;
  return (
    <Menu.Wrapper
      closeOnSelection={false}
      slideSubmenu={breakpoint === 'tvmBreakpointXsmall' || breakpoint === 'tvmBreakpointSmall'}
    >
      {({ getTriggerProps, getContentProps, closeMenu }) => {
        const closeWithDelay = () => {
          clearTimeout(closing.current);
          closing.current = setTimeout(closeMenu, closeDelayMs);
        };
        const submenuProps = { ...options, closeWithDelay };
        return (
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
            <Menu.Content {...getContentProps()} placement="bottom-start" minWidth={248}>
              {hasTemporary && (
                <Menu.Segment>
                  <Switch
                    icon={Temporary}
                    isOn={isTemporaryChatActive}
                    onToggle={toggleTemporaryChat}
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
                    onToggle={webSearch.toggleWebSearch}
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
            </Menu.Content>
          </>
        );
      }}
    </Menu.Wrapper>
  );
}

interface SwitchProps {
  icon: Glyph;
  isOn: boolean;
  onToggle: () => void;
  about: string;
  children: ReactNode;
}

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
