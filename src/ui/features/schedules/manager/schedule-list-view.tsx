/*
 * Shows the schedules as rows under a button that adds one, with a footer button that ends the
 * dialog. It keeps no state: the props say which of the loading line, the failures, the empty text
 * and the rows appear, and they are passed on whole to each row.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { failureMessage } from './describe-failure.ts';
import type { ScheduleCopy } from './schedule-copy.ts';
import * as styles from './schedule-manager.css.ts';
import type { ScheduleManagerModalProps } from './schedule-manager-props.ts';
import { ScheduleRow, type ScheduleRowProps } from './schedule-row.tsx';

/**
 * The item is left out because the list supplies it for each row; the rest of the row's props are
 * the same for all rows.
 */
interface ScheduleListViewProps<Payload>
  extends Omit<ScheduleRowProps<Payload>, 'item'>,
    Pick<ScheduleManagerModalProps<Payload>, 'items' | 'isLoading' | 'isError' | 'listError'> {
  copy: ScheduleCopy;
  /**
   * Undefined means that no toggle has failed; an object without a message means one has, and the
   * general text is shown.
   */
  toggleFailure: { message?: string } | undefined;
  onAdd: () => void;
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
  // Loading wins over everything else, so earlier items and failures are hidden meanwhile.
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
  // With undefined or empty items the failure stands alone, since the empty text would claim that
  // there are no schedules. If three were loaded before, the failure appears above them and they
  // stay usable.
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
        <ScheduleRow key={item.id} item={item} {...props} />
      ))}
    </>
  );
}
