/*
 * Lays out the questions about the team: name, size, kind of work and the services agreement.
 * Values come in through props and changes go out through callbacks, so nothing entered is kept
 * here. Size and work also report an event on each change, whereas the name field takes care of
 * its own. The first three sections fade in one after the other.
 */
import { useId } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Select } from '#ui/design/select/select.tsx';
import { COMPANY_SIZE_V1, KIND_OF_WORK_V1 } from '#ui/features/chat/entry.ts';
import { AnswerTile } from '../frame/choice-tile.tsx';
import { useStaggeredReveal } from '../frame/use-staggered-reveal.ts';
import { teamSizeEvent, workTypeEvent } from '../onboarding-events.ts';
import * as styles from './profiling-nux-surge-form.css.ts';
import { ServicesAgreement, type ServicesAgreementProps } from './services-agreement.tsx';
import { TeamNameField } from './team-name-field.tsx';

const common = { onboardingStep: 'profiling_nux_surge' };

/**
 * The agreement's props are part of this type, so the form can gather them with a rest parameter
 * and pass them on unread.
 */
export interface ProfilingNuxSurgeFormProps extends ServicesAgreementProps {
  name: string;
  /**
   * Undefined until there is an answer; no size tile is checked then.
   */
  size: string | undefined;
  work: string | undefined;
  onNameChange: (name: string) => void;
  onSizeChange: (size: string) => void;
  onWorkChange: (work: string) => void;
}

/** What is asked about a team and about who sets it up. */
export function ProfilingNuxSurgeForm({
  name,
  size,
  work,
  onNameChange,
  onSizeChange,
  onWorkChange,
  ...agreement
}: ProfilingNuxSurgeFormProps) {
  const { t } = useTranslation();
  // Serves twice: as it stands it is the shared name of the size tiles, and with -size added it
  // ties the radio group to its visible label.
  const id = useId();
  // The count has to match the sections below, which use the indexes 0 to 2. The reveal starts at
  // once, without waiting for the title. The agreement is no part of it and is visible from the
  // start.
  const isVisible = useStaggeredReveal({ count: 3, stepMs: 80, tailMs: 240, hasStarted: true });
  // The attribute is either true or left out. It must not become false, since React would write
  // that as text and the style tests only whether the attribute is there.
  const section = (index: number) => ({
    className: styles.section,
    'data-is-hidden': !isVisible(index) || undefined,
  });
  return (
    <div className={styles.form}>
      <div {...section(0)}>
        <TeamNameField value={name} onChange={onNameChange} />
      </div>
      <div {...section(1)}>
        <div className={styles.field} role="radiogroup" aria-labelledby={`${id}-size`}>
          <span id={`${id}-size`} className={styles.label}>
            {t('onboarding_team_setup_company_size_label')}
          </span>
          <div className={styles.sizes}>
            {COMPANY_SIZE_V1.questionValues.map(({ value, label }) => (
              <AnswerTile
                key={value}
                name={id}
                label={label}
                className={styles.size}
                checked={value === size}
                onChange={() => {
                  reportPlainQepEvent(teamSizeEvent({ ...common, veskProfilingTeamSize: value }));
                  // The stored value goes up and not the label: the tile that reads 20–99 with a
                  // dash hands up 20-99 with a hyphen.
                  onSizeChange(value);
                }}
              />
            ))}
          </div>
        </div>
      </div>
      <div {...section(2)}>
        <div className={styles.field}>
          <label htmlFor="profilingNuxSurgeKindOfWork" className={styles.label}>
            {t('self_serve_profiling_kind_of_work_question')}
          </label>
          <Select
            id="profilingNuxSurgeKindOfWork"
            size="large"
            placeholder={t('select')}
            value={work}
            onChange={(value) => {
              // The event goes out before the parent is told, and it carries the new value rather
              // than the work prop, which is still the old one here.
              reportPlainQepEvent(workTypeEvent({ ...common, veskProfilingWorkType: value }));
              onWorkChange(value);
            }}
          >
            {KIND_OF_WORK_V1.questionValues.map(({ value, label }) => (
              <Select.Option key={value} value={value}>
                {label}
              </Select.Option>
            ))}
          </Select>
        </div>
      </div>
      <ServicesAgreement {...agreement} />
    </div>
  );
}
