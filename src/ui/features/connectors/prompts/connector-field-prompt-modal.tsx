/*
 * Renders a dialog with one text field for each name in the connector's prompt configuration, and
 * hands the entered strings to the caller as one record keyed by those names. The outer component
 * mounts the form only while there is a connector, so what is typed lives as long as that mount.
 * The configuration sets the fields and their order, prompt-fields.ts supplies labels, masking and
 * suffixes, and FormDialog supplies the form, its buttons and the check before submitting.
 */
import { useState } from 'react';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import type { Connector } from '../model/connector-records.ts';
import { FormDialog, FormField } from './form-dialog.tsx';
import { HelpLink } from './generic-connect-prompt.tsx';
import {
  getFieldLabel,
  getPromptFields,
  secretFields,
  subdomainSuffixByType,
} from './prompt-fields.ts';
import * as styles from './prompts.css.ts';

export interface ConnectorFieldPromptModalProps {
  connector: Connector | undefined;
  /** What the fields begin with. */
  enteredValues?: Readonly<Record<string, string>> | undefined;
  /** Gets what the user has entered, by the names of the fields. */
  onSubmit: (values: Record<string, string>) => void;
  onCancel: () => void;
}

/** Asks for the names and keys that an app needs. */
export function ConnectorFieldPromptModal({
  connector,
  ...others
}: ConnectorFieldPromptModalProps) {
  // The key is the connector's type: another type remounts the form with fresh state, while a new
  // object of the same type keeps what was typed.
  return connector ? (
    <FieldPrompt key={connector.id_attrs?.type} connector={connector} {...others} />
  ) : null;
}

function FieldPrompt({
  connector,
  enteredValues = {},
  onSubmit,
  onCancel,
}: ConnectorFieldPromptModalProps & { connector: Connector }) {
  const { t } = useTranslation();
  const fields = getPromptFields(connector);
  // The initializer runs on the first render alone, so a later change of enteredValues doesn't
  // reach the fields. With fields ['subdomain', 'api_key'] and enteredValues { subdomain:
  // 'brightwater' } the state starts as { subdomain: 'brightwater', api_key: '' }. Names that
  // aren't among the fields are dropped.
  const [values, setValues] = useState<Record<string, string>>(() =>
    Object.fromEntries(fields.map((field) => [field, enteredValues[field] ?? ''])),
  );
  const { display_name: displayName = '', brief_description: briefDescription = '' } =
    connector.branding ?? {};
  // A field counts as filled when its string isn't empty. Nothing is trimmed, so a single space is
  // enough, and without fields the form can be submitted at once with an empty record.
  return (
    <FormDialog
      connector={connector}
      titleId="connector-prompt-modal-title"
      subtitle={briefDescription && t('connect_title_subheading', { briefDescription })}
      isValid={fields.every((field) => values[field])}
      onSubmit={() => onSubmit(values)}
      onCancel={onCancel}
    >
      <ConnectorFieldPromptNote connector={connector} />
      {fields.map((field, index) => (
        <FormField
          key={field}
          autoFocus={index === 0}
          label={getFieldLabel(field, displayName)}
          value={values[field] ?? ''}
          onChange={(value) => setValues({ ...values, [field]: value })}
          secret={secretFields.has(field)}
          suffix={
            field === 'subdomain'
              ? subdomainSuffixByType[connector.id_attrs?.type ?? '']
              : undefined
          }
        />
      ))}
    </FormDialog>
  );
}

/** Where the user finds what they are asked for. */
export function ConnectorFieldPromptNote({ connector }: { connector: Connector }) {
  const { t } = useTranslation();
  switch (connector.id_attrs?.type) {
    case 'zendesk':
      return <span className={styles.label}>{t('zendesk_prompt')}</span>;
    case 'custom.figma':
      return (
        <span className={styles.label}>
          <TranslatedText
            i18nKey="figma_prompt"
            components={[
              <HelpLink key="setup" to="figmaSetup" />,
              <HelpLink key="apps" to="figmaDeveloperApps" />,
            ]}
          />
        </span>
      );
    default:
      return null;
  }
}
