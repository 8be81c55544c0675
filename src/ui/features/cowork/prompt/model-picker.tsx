/*
 * Shows the model in two ways: as a menu while a session is still to be made, and as a fixed label
 * once there is one. The menu works with the ids of coworkModels, or undefined for the server's
 * choice, and leaves the state to its caller. The label starts from the session's agentModel
 * instead and has to find the matching entry, which may fail.
 */
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { Model } from '../items/glyphs.ts';
import { noteFailure } from '../page/report.ts';
import { coworkModels, findModel, modelOfSession } from './models.ts';
import * as styles from './prompt.css.ts';

export interface ModelPickerProps {
  /** Undefined when the cloud is to choose. */
  modelId: string | undefined;
  /**
   * Gets undefined when the user goes back to the server's default, so a caller must store that as
   * a choice and not ignore it.
   */
  onModelChange: (id: string | undefined) => void;
}

/** What a new session thinks with. */
export function ModelPicker({ modelId, onModelChange }: ModelPickerProps) {
  const { t } = useTranslation();
  // An id that findModel doesn't know is labelled as the server default too, though no row of the
  // menu is then marked as selected, since modelId isn't undefined.
  const modelName = t(findModel(modelId)?.labelKey ?? 'cowork_model_server_default');
  return (
    <Tooltip title={t('cowork_model_selector_tooltip')} ariaDescription="" shouldCloseOnClick>
      <span className={styles.menu}>
        <DropdownMenu
          placement="bottom-start"
          anchor={
            <Button
              variant="borderless"
              iconSize={16}
              withIconStart={<UIIcon src={Model} />}
              withDropdownIcon
              aria-label={t('cowork_model_selector_value_aria', { modelName })}
              className={styles.pick}
            >
              {modelName}
            </Button>
          }
          config={{
            sectionLabels: [t('cowork_model_selector_label')],
            sections: [
              [
                {
                  key: 'server-default',
                  title: t('cowork_model_server_default'),
                  subtitle: t('cowork_model_server_default_description'),
                  selected: modelId === undefined,
                  onClick: () => onModelChange(undefined),
                },
                ...coworkModels.map(({ id, labelKey, descriptionKey }) => ({
                  key: id,
                  title: t(labelKey),
                  subtitle: t(descriptionKey),
                  selected: id === modelId,
                  onClick: () => onModelChange(id),
                })),
              ],
            ],
          }}
        />
      </span>
    </Tooltip>
  );
}

/** What a session thinks with: that is settled when it is made. */
export function ModelOfSession({ session }: { session: CoworkSession }) {
  const { t } = useTranslation();
  const { agentModel } = session;
  const model = modelOfSession(session);
  // True when the list has an entry with this agentModel and still none could be settled on for
  // the session. A model that the list doesn't have at all is no surprise and isn't noted.
  const isUnclear = !model && coworkModels.some((known) => known.agentModel === agentModel);
  // In an effect, so that it is noted when the finding or the model changes and not on every
  // render.
  useEffect(() => {
    if (isUnclear) noteFailure('Cowork model label could not be resolved', agentModel);
  }, [isUnclear, agentModel]);
  // Falls back in steps: the entry's label, then the raw agentModel, then the default label. The
  // || matters, as an empty agentModel would otherwise leave the name blank.
  const modelName = model ? t(model.labelKey) : agentModel || t('cowork_model_server_default');
  return (
    <Tooltip title={modelName} ariaDescription="">
      <span className={styles.fixed}>
        <UIIcon
          src={Model}
          size="small"
          aria-label={t('cowork_model_selector_value_aria', { modelName })}
        />
        <span className={styles.name} aria-hidden="true">
          {modelName}
        </span>
      </span>
    </Tooltip>
  );
}
