/*
 * Explains tool servers before the user goes on to connect one, and reports how they respond.
 * Showing it reports `show`, the button reports `connect` and continues, and closing reports
 * `cancel` and cancels. Each report carries the connector's type, and what happens next is left to
 * the two callbacks.
 */
import { CircleAlert, Wrench } from 'lucide-react';
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import type { Connector } from '../model/connector-records.ts';
import { AppIcon } from '../parts/app-icon.tsx';
import { useAiFact } from './generic-connect-prompt.tsx';
import { PromptDialog, PromptFacts } from './prompt-dialog.tsx';
import { usePromptReporter } from './prompt-events.ts';

const Tool = createGlyph(Wrench);
const Alert = createGlyph(CircleAlert);

export interface RemoteMcpEducationModalProps {
  connector: Connector;
  onContinue: () => void;
  onCancel: () => void;
}

/** Tells what servers of tools are, and that others run them. */
export function RemoteMcpEducationModal({
  connector,
  onContinue,
  onCancel,
}: RemoteMcpEducationModalProps) {
  const { t } = useTranslation();
  const report = usePromptReporter();
  const aiFact = useAiFact();
  const type = connector.id_attrs?.type ?? '';
  // Reports again if the type changes while the dialog stays open. React takes whatever `report`
  // returns as the effect's cleanup, so it has to return nothing or a function.
  useEffect(() => report('show', type), [report, type]);
  return (
    <PromptDialog
      testId="remote-mcp-education-modal"
      icon={<AppIcon type={type} branding={connector.branding} size={34} />}
      title={t('remote_mcp_education_title')}
      onClose={() => {
        // Reported before the callback, since that may take the dialog away.
        report('cancel', type);
        onCancel();
      }}
    >
      <PromptFacts
        facts={[
          {
            icon: Tool,
            title: t('remote_mcp_education_connect_title'),
            text: t('remote_mcp_education_connect_subtitle'),
          },
          {
            icon: Alert,
            title: t('remote_mcp_education_disclaimer_title'),
            text: t('remote_mcp_education_disclaimer_subtitle'),
          },
          aiFact,
        ]}
      />
      <Button
        variant="primary"
        size="xlarge"
        fullWidth
        onClick={() => {
          report('connect', type);
          onContinue();
        }}
      >
        {t('continue')}
      </Button>
    </PromptDialog>
  );
}
