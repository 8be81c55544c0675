import { useNavigate, useParams } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Landing } from '../landing/landing.tsx';
import { SessionChat } from '../session/session-chat.tsx';
import { useFirstPrompt } from './use-first-prompt.ts';
import { useSessions } from './use-sessions.ts';

export function CoworkPage() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { threadId } = useParams();
  const { sessions } = useSessions();
  const { firstPrompt, start } = useFirstPrompt();
  const session = sessions.find(({ id }) => id === threadId);
  if (!session) return <Landing onSend={(submission, folder) => void start(submission, folder)} />;
  return (
    <div style={{ display: 'flex', flexDirection: 'column', height: '100%' }}>
      <Button onClick={() => void navigate('/cowork')}>{t('cowork_back_label')}</Button>
      <SessionChat
        key={session.id}
        session={session}
        firstPrompt={firstPrompt?.sessionId === session.id ? firstPrompt.submission : undefined}
      />
    </div>
  );
}
