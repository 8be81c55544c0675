import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Clock, Edit, Plus, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { describeScheduleFrequency } from '../model/describe-frequency.ts';
import type { AgentSchedule } from '../model/schedule.ts';
import { failureMessage } from './describe-failure.ts';
import type { ScheduleCopy } from './schedule-copy.ts';
import * as styles from './schedule-manager.css.ts';
import type { ScheduleManagerModalProps } from './schedule-manager-props.ts';

interface ScheduleListViewProps<Payload>
  extends Pick<
    ScheduleManagerModalProps<Payload>,
    | 'items'
    | 'isLoading'
    | 'isError'
    | 'listError'
    | 'getInput'
    | 'onTogglePaused'
    | 'isTogglePausedDisabled'
    | 'getTogglePausedDisabledTooltip'
  > {
  copy: ScheduleCopy;
  togglingIds: ReadonlySet<string>;
  toggleFailure: { message?: string } | undefined;
  isDeleting: boolean;
  onAdd: () => void;
  onEdit: (item: AgentSchedule<Payload>) => void;
  onDelete: (item: AgentSchedule<Payload>) => void;
  onDone: () => void;
}

export function ScheduleListView<Payload>(props: ScheduleListViewProps<Payload>) {
  const { t } = useTranslation();
  return (
    <>
      <Modal.Body>
        <Content {...props} />
      </Modal.Body>
      <Modal.Footer>
        <Button variant="primary" onClick={props.onDone}>
          {t('done')}
        </Button>
      </Modal.Footer>
    </>
  );
}

function Content<Payload>(props: ScheduleListViewProps<Payload>) {
  const { copy, items, isLoading, isError = false, listError, toggleFailure, onAdd } = props;
  const { t } = useTranslation();
  if (isLoading) {
    return (
      <div role="status" className={styles.status}>
        <Spinner size="small" aria-hidden />
        {t(copy.loadingLabel)}
      </div>
    );
  }
  const listFailure = isError && (
    <p role="alert" className={styles.failure}>
      {failureMessage(listError) ?? t(copy.listErrorLabel)}
    </p>
  );
  if (listFailure && !items?.length) return listFailure;
  return (
    <>
      {listFailure}
      {toggleFailure && (
        <p role="alert" className={styles.failure}>
          {toggleFailure.message ?? t(copy.actionError)}
        </p>
      )}
      <StylelessButton className={styles.add} onClick={onAdd}>
        <UIIcon src={Plus} size="small" className={styles.sign} />
        <span className={styles.name}>{t(copy.addLabel)}</span>
      </StylelessButton>
      {!items?.length && <p className={styles.status}>{t(copy.emptyLabel)}</p>}
      {items?.map((item) => (
        <Row key={item.id} item={item} {...props} />
      ))}
    </>
  );
}

function Row<Payload>({
  item,
  copy,
  getInput,
  togglingIds,
  isDeleting,
  onEdit,
  onDelete,
  ...toggling
}: ScheduleListViewProps<Payload> & { item: AgentSchedule<Payload> }) {
  const { t } = useTranslation();
  return (
    <div className={styles.row} data-paused={item.paused || undefined}>
      <UIIcon src={Clock} size="small" className={styles.sign} />
      <StylelessButton className={styles.texts} onClick={() => onEdit(item)}>
        <span className={styles.name}>{getInput(item) || t(copy.inputEmptyLabel)}</span>
        <span className={styles.detail}>
          {describeScheduleFrequency(item.schedule) || t(copy.customScheduleLabel)}
        </span>
      </StylelessButton>
      <span className={styles.tools}>
        <IconButton
          variant="borderless"
          size="small"
          aria-label={t(copy.editLabel)}
          onClick={() => onEdit(item)}
        >
          <UIIcon src={Edit} />
        </IconButton>
        <IconButton
          variant="borderless"
          size="small"
          aria-label={t(copy.deleteLabel)}
          disabled={isDeleting}
          onClick={() => onDelete(item)}
        >
          <UIIcon src={Trash} />
        </IconButton>
      </span>
      <PausedToggle item={item} copy={copy} isToggling={togglingIds.has(item.id)} {...toggling} />
    </div>
  );
}

function PausedToggle<Payload>({
  item,
  copy,
  isToggling,
  onTogglePaused,
  isTogglePausedDisabled,
  getTogglePausedDisabledTooltip,
}: Pick<
  ScheduleListViewProps<Payload>,
  'copy' | 'onTogglePaused' | 'isTogglePausedDisabled' | 'getTogglePausedDisabledTooltip'
> & { item: AgentSchedule<Payload>; isToggling: boolean }) {
  const { t } = useTranslation();
  if (!onTogglePaused) return null;
  const isDisabled = isTogglePausedDisabled?.(item) ?? false;
  const toggle = (
    <Toggle
      checked={!item.paused}
      disabled={isDisabled || isToggling}
      aria-label={t(item.paused ? copy.resumeLabel : copy.pauseLabel)}
      onChange={() => void onTogglePaused(item)}
    />
  );
  const reason = isDisabled ? getTogglePausedDisabledTooltip?.(item) : undefined;
  if (!reason) return toggle;
  return (
    <Tooltip title={reason}>
      <span>{toggle}</span>
    </Tooltip>
  );
}
