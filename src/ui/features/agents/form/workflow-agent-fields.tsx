/*
 * Draws an agent's settings as controlled inputs and keeps no state of its own. What an input
 * shows comes from `values`, and an edit goes out through updateField, comes back with the next
 * render and only then is visible. Small row components pair a label with its control and turn
 * events into plain values. Some parts depend on other settings: the source picker follows its
 * switch, the warning follows the audience and the sources, and the model row needs models to
 * choose from.
 */
import { type ReactNode, useId } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Banner, BannerMessage } from '#ui/design/banner/banner.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { FormRow } from '#ui/design/form/form-row.tsx';
import { RadioGroup } from '#ui/design/radio/radio-group.tsx';
import { Select } from '#ui/design/select/select.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { useAvailableModels } from '#ui/features/chat/entry.ts';
import { AgentIconPicker } from '../looks/agent-icon-picker.tsx';
import type { WorkflowAgentFormValues } from './form-values.ts';
import type { UpdateField } from './use-workflow-agent-form.ts';
import * as styles from './workflow-agent-page.css.ts';
import { WorkflowAgentSourcesField } from './workflow-agent-sources-field.tsx';

export interface WorkflowAgentFieldsProps {
  /**
   * The loaded form with the user's changes laid over it, so that untouched fields have a value
   * too.
   */
  values: WorkflowAgentFormValues;
  /**
   * Sets one field and leaves the others. It builds on the latest changes, so two calls in one
   * handler both count.
   */
  updateField: UpdateField;
  /** Absent for a new agent. */
  agentId: string | undefined;
  /**
   * True while the agent is being published. What is sent was fixed when publishing began, so text
   * typed meanwhile would not be in it.
   */
  isDisabled: boolean;
}

/** All that can be said of an agent in a form. */
export function WorkflowAgentFields({
  values,
  updateField,
  agentId,
  isDisabled,
}: WorkflowAgentFieldsProps) {
  const { t } = useTranslation();
  // Ties the name's label to its input, and keeps the ids apart should two such forms be on one
  // page.
  const id = useId();
  // Whatever isn't "private" counts as company, for the radio buttons and the warning alike. The
  // value itself is left as it is until the user picks an option.
  const isForCompany = values.publish !== 'private';
  // A disabled fieldset switches off the native controls inside it, and `display: contents` keeps
  // it from adding a box to the layout. Switching custom sources off hides the picker but leaves
  // `sources` alone, so the choice is there again when it is switched back on. The warning needs
  // all three: company, the switch on, and at least one source, because then the contents of
  // sources are published for colleagues.
  return (
    <fieldset disabled={isDisabled} style={{ display: 'contents' }}>
      <div className={styles.head}>
        <AgentIconPicker
          icon={values.icon}
          color={values.theme}
          isDisabled={isDisabled}
          onChange={({ icon, color }) => {
            // The picker may report just one of the two. Without the check, choosing a color would
            // write undefined over the icon.
            if (icon !== undefined) updateField('icon', icon);
            // Compared with undefined, not by truthiness, so that a value such as 0 would still be
            // taken. The picker's color is the form's `theme`.
            if (color !== undefined) updateField('theme', color);
          }}
        />
        <div className={styles.name}>
          <FormLabel htmlFor={`${id}-name`} subtext={t('required')}>
            {t('assistant_ai_tool_name')}
          </FormLabel>
          <TextInput.Container>
            <TextInput.Input
              id={`${id}-name`}
              autoFocus
              required
              placeholder={t('assistant_ai_tool_name_placeholder')}
              value={values.name}
              onChange={({ currentTarget }) => updateField('name', currentTarget.value)}
            />
          </TextInput.Container>
        </div>
      </div>
      <TextField
        isRequired
        label={t('assistant_ai_tool_description')}
        subtext={t('assistant_ai_tool_description_description')}
        placeholder={t('assistant_ai_tool_description_placeholder')}
        value={values.description}
        onChange={(text) => updateField('description', text)}
      />

      <h2 className={styles.group}>{t('assistant_ai_tool_behavior_header')}</h2>
      <FormRow>
        <RadioGroup
          withLegend={t('assistant_ai_tool_tool_type_header')}
          value={values.type}
          onChange={(type) => updateField('type', type)}
          options={[
            {
              value: 'auto',
              label: t('assistant_ai_tool_type_chat_label'),
              subtext: t('assistant_ai_tool_type_chat_label_description'),
            },
            {
              value: 'write',
              label: t('assistant_ai_tool_type_write_label'),
              subtext: t('assistant_ai_tool_type_write_label_description'),
            },
          ]}
        />
      </FormRow>
      <TextField
        isRequired
        rows={5}
        label={t('assistant_ai_tool_system_prompt')}
        subtext={t('assistant_ai_tool_system_prompt_description')}
        placeholder={t('assistant_ai_tool_system_prompt_placeholder')}
        value={values.prompt}
        onChange={(text) => updateField('prompt', text)}
      />
      <TextField
        label={t('assistant_ai_tool_user_prompt')}
        placeholder={t('assistant_ai_tool_user_prompt_placeholder')}
        value={values.greeting}
        onChange={(text) => updateField('greeting', text)}
      />
      <ModelField value={values.model} onChange={(model) => updateField('model', model)} />
      <Switch
        label={t('assistant_ai_tool_suggestions')}
        subtext={t('assistant_ai_tool_suggestions_description')}
        isOn={values.hasSuggestions}
        onChange={(isOn) => updateField('hasSuggestions', isOn)}
      />

      <h2 className={styles.group}>{t('assistant_ai_tool_knowledge_header')}</h2>
      <Switch
        label={t('assistant_ai_tool_vesk_search')}
        subtext={t('assistant_ai_tool_vesk_search_description')}
        isOn={values.canSearch}
        onChange={(isOn) => updateField('canSearch', isOn)}
      />
      <Switch
        label={t('assistant_ai_tool_custom_sources')}
        subtext={t('assistant_ai_tool_custom_sources_description')}
        isOn={values.hasCustomSources}
        onChange={(isOn) => updateField('hasCustomSources', isOn)}
      />
      {values.hasCustomSources && (
        <WorkflowAgentSourcesField
          agentId={agentId}
          value={values.sources}
          onChange={(sources) => updateField('sources', sources)}
        />
      )}

      <h2 className={styles.group}>{t('assistant_ai_tool_publish_header')}</h2>
      <FormRow>
        <RadioGroup
          withLegend={t('assistant_ai_tool_publish_label')}
          value={isForCompany ? 'company' : 'private'}
          onChange={(publish) => updateField('publish', publish)}
          options={[
            { value: 'private', label: t('assistant_ai_tool_publish_private') },
            {
              value: 'company',
              label: t('assistant_ai_tool_publish_company'),
              subtext: t('assistant_ai_tool_publish_company_description'),
            },
          ]}
        />
      </FormRow>
      {isForCompany && values.hasCustomSources && values.sources.length > 0 && (
        <Banner type="warning">
          <BannerMessage>{t('apps_v3_publish_warning')}</BannerMessage>
        </Banner>
      )}
    </fieldset>
  );
}

/**
 * Props of a labelled text of several lines. `isRequired` marks the field but doesn't block
 * anything here: spaces alone satisfy the browser's `required`, while the form's isValid trims the
 * text first.
 */
interface TextFieldProps {
  /** Without it the agent can't be published. */
  isRequired?: boolean;
  label: string;
  /**
   * Stands behind the "required" mark when there is one.
   */
  subtext?: string;
  placeholder: string;
  /**
   * The height to begin with: 2 unless told otherwise, 5 for the prompt. The upper limit of 16 is
   * the same for all.
   */
  rows?: number;
  value: string;
  /**
   * Gets the text instead of the event, so that a caller can pass it straight to updateField.
   */
  onChange: (text: string) => void;
}

function TextField({
  isRequired = false,
  label,
  subtext,
  placeholder,
  rows = 2,
  value,
  onChange,
}: TextFieldProps) {
  const { t } = useTranslation();
  const id = useId();
  // The filter drops what is absent before joining, so a dot stands only between two parts. A
  // required field with a subtext shows "required · subtext"; the greeting, which has neither,
  // gets no stray dot.
  return (
    <FormRow>
      <FormLabel
        htmlFor={id}
        subtext={[isRequired && t('required'), subtext].filter(Boolean).join(' · ')}
      >
        {label}
      </FormLabel>
      <TextArea
        id={id}
        required={isRequired}
        rows={rows}
        maxRows={16}
        placeholder={placeholder}
        value={value}
        onChange={({ currentTarget }) => onChange(currentTarget.value)}
      />
    </FormRow>
  );
}

interface SwitchProps {
  label: ReactNode;
  subtext: ReactNode;
  isOn: boolean;
  /**
   * Gets the state that the toggle has now, read from the control and not worked out from `isOn`.
   */
  onChange: (isOn: boolean) => void;
}

/**
 * The toggle is handed to the label itself, which is why no id links the two, unlike in the text
 * rows.
 */
function Switch({ label, subtext, isOn, onChange }: SwitchProps) {
  return (
    <FormRow variant="control">
      <FormLabel
        variant="control"
        subtext={subtext}
        withControl={
          <Toggle
            checked={isOn}
            onChange={({ currentTarget }) => onChange(currentTarget.checked)}
          />
        }
      >
        {label}
      </FormLabel>
    </FormRow>
  );
}

/**
 * The form stores an empty text for the default model, while the list calls that entry "default".
 * The two are translated in both directions: '' is shown as "default", and choosing "default"
 * stores '' again. A model whose id were "default" couldn't be told apart from it.
 */
function ModelField({ value, onChange }: { value: string; onChange: (id: string) => void }) {
  const { t } = useTranslation();
  const id = useId();
  const { models } = useAvailableModels().availableModels;
  // Must stay below the hooks, which have to run in the same order on each render. Without models
  // the row is left out and the stored choice stays untouched.
  if (models.length === 0) return null;
  return (
    <FormRow>
      <FormLabel htmlFor={id}>{t('assistant_ai_tool_base_model')}</FormLabel>
      <Select
        id={id}
        value={value || 'default'}
        onChange={(model) => onChange(model === 'default' ? '' : model)}
      >
        <Select.Option value="default">{t('chat_control_default_model_label')}</Select.Option>
        {models.map((model) => (
          <Select.Option key={model.id} value={model.id}>
            {model.displayName}
          </Select.Option>
        ))}
      </Select>
    </FormRow>
  );
}
