/*
 * Renders a titled panel of prompt buttons, taken from the chosen tab or, without tabs, from
 * `prompts`. The id of the chosen tab is the one state held here, and the list is derived from it
 * in each render. Clicks, pointer and focus are told to the parent as positions in the list that
 * is shown, and null takes a hover back.
 */
import { useState } from 'react';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ArrowRight } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import type { ChipPrompt } from '../model/smart-chip.ts';
import { useEscapeFirst } from '../use-escape-first.ts';
import * as styles from './smart-chip-dropdown-panel.css.ts';

export interface PromptTab {
  /**
   * Must differ between tabs: it is the React key, part of the DOM id, and what the choice is
   * remembered by.
   */
  id: string;
  label: string;
  prompts: readonly ChipPrompt[];
}

export interface SmartChipDropdownPanelProps {
  title: string;
  /**
   * Labels are the React keys of the buttons, so they must differ within one list.
   */
  prompts: readonly ChipPrompt[];
  /** Several lists of prompts, shown in place of `prompts`. */
  tabs?: readonly PromptTab[];
  /**
   * The position counts from 0 within the list that is shown, so it starts again with each tab.
   */
  onPromptClick: (position: number) => void;
  /** Called with the prompt under the pointer, and with null when it leaves. */
  onHoverPrompt: (position: number | null) => void;
  onDismiss: () => void;
  /** Lets the prompts appear one after the other. */
  staggerPrompts?: boolean;
  /** Draws a ring around the panel, for a tour that explains it. */
  isHighlighted?: boolean;
}

const maxIcons = 3;
/**
 * All tabs point at this one id, because a single element holds the prompts of whichever tab is
 * chosen.
 */
const panelId = 'smart-chip-tabpanel';
const tabId = (id: string) => `smart-chip-tab-${id}`;

/** What the user can ask with one click. */
export function SmartChipDropdownPanel({
  title,
  prompts,
  tabs,
  onPromptClick,
  onHoverPrompt,
  onDismiss,
  staggerPrompts = false,
  isHighlighted = false,
}: SmartChipDropdownPanelProps) {
  // The first tab is read on the first render only; tabs that come later don't change this state.
  const [chosenTab, setChosenTab] = useState(tabs?.[0]?.id);
  // An id that is no longer among the tabs falls back to the first one. With no tabs, or an empty
  // list, this is undefined and `prompts` are shown.
  const tab = tabs?.find(({ id }) => id === chosenTab) ?? tabs?.[0];
  useEscapeFirst(onDismiss);
  return (
    <section
      aria-label={title}
      data-smart-chip-dropdown=""
      data-highlighted={isHighlighted}
      className={styles.panel}
    >
      <div className={styles.title}>{title}</div>
      {tabs && (
        <div role="tablist" className={styles.tabs}>
          {tabs.map(({ id, label }) => (
            <StylelessButton
              key={id}
              role="tab"
              id={tabId(id)}
              aria-selected={id === tab?.id}
              aria-controls={panelId}
              className={styles.tab}
              onClick={() => {
                // The list is keyed by the tab's id, so a switch builds the buttons anew and a
                // staggered entrance plays again.
                setChosenTab(id);
                // A position reported before the switch would now point into another list, so it
                // is taken back.
                onHoverPrompt(null);
              }}
            >
              {label}
            </StylelessButton>
          ))}
        </div>
      )}
      <div
        key={tab?.id}
        id={panelId}
        {...(tab && { role: 'tabpanel', 'aria-labelledby': tabId(tab.id) })}
      >
        {(tab?.prompts ?? prompts).map(({ label, connectorIcons = [] }, position) => (
          <StylelessButton
            key={label}
            className={staggerPrompts ? styles.appearingPrompt : styles.prompt}
            {...(staggerPrompts && { style: inlineVars({ '--index': position + 1 }) })}
            onClick={() => onPromptClick(position)}
            onMouseEnter={() => onHoverPrompt(position)}
            onMouseLeave={() => onHoverPrompt(null)}
            onFocus={() => onHoverPrompt(position)}
            onBlur={() => onHoverPrompt(null)}
          >
            <span className={styles.label}>{label}</span>
            {connectorIcons.slice(0, maxIcons).map(({ connectorName, displayName, iconUrl }) => (
              <span key={connectorName} role="img" aria-label={displayName} title={displayName}>
                <ConnectorIcon connectorName={connectorName} iconUrl={iconUrl} size={16} />
              </span>
            ))}
            <UIIcon src={ArrowRight} size="small" className={styles.arrow} />
          </StylelessButton>
        ))}
      </div>
    </section>
  );
}
