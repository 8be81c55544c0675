import { type ReactNode, useEffect, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { MovingSign } from '#ui/features/omnibox/entry.ts';
import { chipShownEvent } from '../chip-events.ts';
import { chipKinds, type SmartChipKind } from '../model/chip-kinds.ts';
import type { SmartChip } from '../model/smart-chip.ts';
import * as styles from './smart-chips-row.css.ts';

export interface SmartChipsRowProps {
  chips: readonly SmartChip[];
  /** The chip whose prompts are shown. */
  activeChipId: SmartChipKind | null;
  onChipClick: (id: SmartChipKind) => void;
  /** Before a letter is written that was typed at a chip: who has clicked "Write" writes. */
  onType: () => void;
  disableInteraction?: boolean;
  /** Stands after the last chip. */
  trailingContent?: ReactNode;
}

/** The kinds of work that the user can begin with. */
export function SmartChipsRow({
  chips,
  activeChipId,
  onChipClick,
  onType,
  disableInteraction = false,
  trailingContent,
}: SmartChipsRowProps) {
  return (
    <div className={styles.row} inert={disableInteraction}>
      {chips.map(({ id }) => (
        <KindChip
          key={id}
          id={id}
          isActive={id === activeChipId}
          onClick={() => onChipClick(id)}
          onType={onType}
        />
      ))}
      {trailingContent}
    </div>
  );
}

interface KindChipProps {
  id: SmartChipKind;
  isActive: boolean;
  onClick: () => void;
  onType: () => void;
}

function KindChip({ id, isActive, onClick, onType }: KindChipProps) {
  const { t } = useTranslation();
  const { label, icon, mode } = chipKinds[id];
  const { reportQepEvent } = useAnalytics();
  const isReported = useRef(false);
  useEffect(() => {
    if (isReported.current) return;
    isReported.current = true;
    reportQepEvent(chipShownEvent(id));
  }, [id, reportQepEvent]);
  return (
    <Chip
      size="medium"
      variant={isActive ? 'attention' : 'standard'}
      isSelected={isActive}
      selectedStyle="stroke"
      aria-expanded={isActive}
      data-smart-chip={id}
      className={styles.chip}
      onClick={({ detail }) => {
        // A double click opens, and doesn't close what its first half has opened.
        if (detail < 2 || !isActive) onClick();
      }}
      onKeyDown={({ key, ctrlKey, metaKey, altKey }) => {
        // The space bar presses the chip.
        if (/^\S$/u.test(key) && !ctrlKey && !metaKey && !altKey) onType();
      }}
    >
      <Chip.IconAccessory>
        {mode ? <MovingSign of={mode} /> : <UIIcon src={icon} />}
      </Chip.IconAccessory>
      <Chip.Content>{t(label)}</Chip.Content>
    </Chip>
  );
}
