/*
 * Draws one schedule as a row: a text button that opens it, icon buttons to edit and delete, and a
 * toggle that pauses or resumes it. The row keeps no state; what the user does goes up through
 * callbacks with the item, and the new state comes back as props. One function finds the reason
 * for a blocked toggle, so the line in the row and the tooltip on the toggle say the same.
 */
import { useId } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Clock, Edit, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { describeScheduleFrequency } from '../model/describe-frequency.ts';
import type { AgentSchedule } from '../model/schedule.ts';
import type { ScheduleCopy } from './schedule-copy.ts';
import * as styles from './schedule-manager.css.ts';
import type { ScheduleManagerModalProps } from './schedule-manager-props.ts';

export interface ScheduleRowProps<Payload>
  extends Pick<
    ScheduleManagerModalProps<Payload>,
    'getInput' | 'onTogglePaused' | 'isTogglePausedDisabled' | 'getTogglePausedDisabledTooltip'
  > {
  item: AgentSchedule<Payload>;
  copy: ScheduleCopy;
  /**
   * Several schedules can be toggled at once, and each locks only its own toggle, whereas
   * isDeleting locks the delete button of every row.
   */
  togglingIds: ReadonlySet<string>;
  isDeleting: boolean;
  onEdit: (item: AgentSchedule<Payload>) => void;
  onDelete: (item: AgentSchedule<Payload>) => void;
}

/** When something starts by itself, and what can be done about it. */
export function ScheduleRow<Payload>({
  item,
  copy,
  getInput,
  togglingIds,
  isDeleting,
  onEdit,
  onDelete,
  ...toggling
}: ScheduleRowProps<Payload>) {
  const { t } = useTranslation();
  // The rest object also carries whatever else the list spreads into the row, such as onAdd, so it
  // shouldn't be spread onto a DOM element.
  const stuckReason = reasonOfStuck(item, toggling);
  // The icon buttons have the same labels in each row. Pointing to this row's texts tells a screen
  // reader which schedule they act on, and gives the toggle its name.
  const textsId = useId();
  return (
    <div className={styles.row} data-paused={item.paused || undefined}>
      <UIIcon src={Clock} size="small" className={styles.sign} />
      <StylelessButton id={textsId} className={styles.texts} onClick={() => onEdit(item)}>
        <span className={styles.name}>{getInput(item) || t(copy.inputEmptyLabel)}</span>
        <span className={styles.detail}>
          {describeScheduleFrequency(item.schedule) || t(copy.customScheduleLabel)}
        </span>
        {/* Who has just made a schedule takes it for one that runs. */}
        {stuckReason && <span className={styles.detail}>{stuckReason}</span>}
      </StylelessButton>
      <span className={styles.tools}>
        <IconButton
          variant="borderless"
          size="small"
          aria-label={t(copy.editLabel)}
          aria-describedby={textsId}
          onClick={() => onEdit(item)}
        >
          <UIIcon src={Edit} />
        </IconButton>
        <IconButton
          variant="borderless"
          size="small"
          aria-label={t(copy.deleteLabel)}
          aria-describedby={textsId}
          disabled={isDeleting}
          onClick={() => onDelete(item)}
        >
          <UIIcon src={Trash} />
        </IconButton>
      </span>
      <PausedToggle
        item={item}
        copy={copy}
        textsId={textsId}
        isToggling={togglingIds.has(item.id)}
        {...toggling}
      />
    </div>
  );
}

type Toggling<Payload> = Pick<
  ScheduleRowProps<Payload>,
  'onTogglePaused' | 'isTogglePausedDisabled' | 'getTogglePausedDisabledTooltip'
>;

/** Why the schedule can't be turned on or off just now. */
function reasonOfStuck<Payload>(
  item: AgentSchedule<Payload>,
  { isTogglePausedDisabled, getTogglePausedDisabledTooltip }: Toggling<Payload>,
): string | undefined {
  // Undefined has two meanings: the toggle isn't blocked, or it is blocked and nobody gave a
  // reason. Callers therefore can't use it to tell whether the toggle is disabled.
  return isTogglePausedDisabled?.(item) ? getTogglePausedDisabledTooltip?.(item) : undefined;
}

function PausedToggle<Payload>({
  item,
  copy,
  textsId,
  isToggling,
  ...toggling
}: Toggling<Payload> &
  Pick<ScheduleRowProps<Payload>, 'item' | 'copy'> & { textsId: string; isToggling: boolean }) {
  const { onTogglePaused, isTogglePausedDisabled } = toggling;
  const { t } = useTranslation();
  // The dialog passes undefined here when its owner gave no handler, and the row then ends with
  // its tools.
  if (!onTogglePaused) return null;
  // On means not paused. The handler gets the item rather than the new value, and the toggle moves
  // only when an item with another paused value arrives. Until the operation ends it is disabled,
  // which keeps a second click from starting another.
  const toggle = (
    <Toggle
      checked={!item.paused}
      disabled={isTogglePausedDisabled?.(item) || isToggling}
      // "Disable, on" would say the opposite of what is so.
      aria-labelledby={textsId}
      aria-description={t(item.paused ? copy.resumeLabel : copy.pauseLabel)}
      onChange={() => void onTogglePaused(item)}
    />
  );
  // A toggle that is locked merely because its operation is running has no reason and so gets no
  // tooltip.
  const reason = reasonOfStuck(item, toggling);
  if (!reason) return toggle;
  // The span gives the tooltip an element that isn't itself disabled, as disabled controls may not
  // pass on pointer events.
  return (
    <Tooltip title={reason}>
      <span>{toggle}</span>
    </Tooltip>
  );
}
