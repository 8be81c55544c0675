import { Keyboard, type LucideIcon, Palette, Search } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { StartChips } from '#ui/features/chips/entry.ts';
import { OmniboxDictation } from '#ui/features/dictation/entry.ts';
import { PageOmnibox } from '#ui/features/omnibox/entry.ts';
import { ChatControls } from '#ui/features/pickers/entry.ts';
import { KeyCombination } from '#ui/page/key-combination.tsx';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './start-page.css.ts';

/** Where the user begins: a greeting, and the ways that lead on. */
export function StartPage() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { settings } = useSettings('appShortcut');
  const [isDictating, setIsDictating] = useState(false);
  const [isTypeaheadOpen, setIsTypeaheadOpen] = useState(false);
  return (
    <div className={styles.page}>
      <Title tagName="h1" size="large" weightVariant="emphasized">
        <Greeting />
      </Title>
      <PageOmnibox
        isDictating={isDictating}
        onOpenChange={setIsTypeaheadOpen}
        controls={() => !isDictating && <ChatControls actionSurfaceComponent="omnibox" />}
        microphone={(omnibox) => (
          <OmniboxDictation omnibox={omnibox} onActiveChange={setIsDictating} />
        )}
      />
      <StartChips isTypeaheadOpen={isTypeaheadOpen} />
      <div className={styles.cards}>
        <Card
          icon={Search}
          title={t('open_launcher')}
          keys={settings?.appShortcut}
          onClick={() => void getp('pelloc-window').show('pelloc-launcher', 'focus')}
        />
        <Card
          icon={Keyboard}
          title={t('settings_keyboard_shortcuts')}
          onClick={() => navigate('/settings/keyboard_shortcuts')}
        />
        <Card icon={Palette} title={t('open_settings')} onClick={() => navigate('/settings')} />
      </div>
    </div>
  );
}

function Greeting() {
  const { t } = useTranslation();
  const name = useAccount()?.name?.given_name;
  const time = useTimeOfDay();
  if (time !== 'morning') return t(`greeting_with_name_${time}`);
  return name ? t('greeting_with_name_morning', { name }) : t('control_center_greeting_morning');
}

function useTimeOfDay(): 'morning' | 'afternoon' | 'evening' {
  const [hour, setHour] = useState(() => new Date().getHours());
  useEffect(() => {
    const timer = setInterval(() => setHour(new Date().getHours()), 60_000);
    return () => clearInterval(timer);
  }, []);
  if (hour < 12) return 'morning';
  return hour < 18 ? 'afternoon' : 'evening';
}

interface CardProps {
  icon: LucideIcon;
  title: string;
  keys?: string | undefined;
  onClick: () => void;
}

function Card({ icon: Icon, title, keys, onClick }: CardProps) {
  return (
    <StylelessButton className={styles.card} onClick={onClick}>
      <Icon size={18} strokeWidth={1.7} aria-hidden="true" />
      <span>{title}</span>
      {keys && (
        <span className={styles.keys}>
          <KeyCombination accelerator={keys} />
        </span>
      )}
    </StylelessButton>
  );
}
