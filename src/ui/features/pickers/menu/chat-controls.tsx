import {
  ComposeAnalyticsContextProvider,
  useComposeAnalyticsContext,
} from '#ui/page/compose-analytics/compose-analytics.tsx';
import { ChatControlsMenu, type ChatControlsMenuProps } from './chat-controls-menu.tsx';

export type ChatControlsProps = Omit<ChatControlsMenuProps, 'logComposeEvent'>;

/** The menu of a field that stands alone, with the reports of what is chosen in it. */
export function ChatControls(props: ChatControlsProps) {
  return (
    <ComposeAnalyticsContextProvider>
      <ReportingMenu {...props} />
    </ComposeAnalyticsContextProvider>
  );
}

function ReportingMenu(props: ChatControlsProps) {
  return <ChatControlsMenu {...props} {...useComposeAnalyticsContext()} />;
}
