import { useState } from 'react';
import { useNavigate } from 'react-router';
import type { AgenticApp } from '#services/agentic-apps/contract.ts';
import { ScheduleModal, type ScheduleView } from '#ui/features/schedules/entry.ts';
import { AgentShareModal } from '../sharing/agent-share-modal.tsx';
import { AppRunConfigModal } from './app-run-config-modal.tsx';

type Step =
  { dialog: 'details' } | { dialog: 'share' } | { dialog: 'schedule'; view: ScheduleView };

/** One dialog takes the place of another: the page behind them neither brightens nor darkens again. */
const steadyOverlay = { animation: 'none' };

export interface AgentDetailsDialogsProps {
  /** As it was when they were opened: a list that loads anew doesn't change them under the user's hands. */
  app: AgenticApp;
  onClose: () => void;
}

/** What there is to know of an agent, and from there its schedules and whom it is shared with. For `showModal`. */
export function AgentDetailsDialogs({ app, onClose }: AgentDetailsDialogsProps) {
  const navigate = useNavigate();
  const [step, setStep] = useState<Step>();
  const goBack = () => setStep({ dialog: 'details' });
  const shared = { ...(step && { overlayStyles: steadyOverlay }) };
  switch (step?.dialog) {
    case 'share':
      return <AgentShareModal {...shared} app={app} onClose={onClose} onBack={goBack} />;
    case 'schedule':
      return (
        <ScheduleModal
          {...shared}
          open
          appId={app.appId}
          hasPublishedVersion={Boolean(app.publishedVersionId)}
          initialView={step.view}
          onRequestClose={onClose}
          onBack={goBack}
        />
      );
    default:
      return (
        <AppRunConfigModal
          {...shared}
          app={app}
          onClose={onClose}
          onShare={() => setStep({ dialog: 'share' })}
          onOpenScheduleView={(view) => setStep({ dialog: 'schedule', view })}
          onEditAgent={() => {
            onClose();
            void navigate(`/agents/${encodeURIComponent(app.appId)}`);
          }}
        />
      );
  }
}
