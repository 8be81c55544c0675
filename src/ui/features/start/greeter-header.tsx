/*
 * Shows the greeting as the page's heading, typed out if animateIn asks for it. The text follows
 * the local hour and, in the morning, the name of the account. Both can change while the page is
 * open, and the greeting changes with them.
 */
import { useEffect, useState } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Title } from '#ui/design/text/title.tsx';
import { TypewriterText } from '#ui/design/typewriter-text/typewriter-text.tsx';
import { useCurrentAccountName } from '#ui/page/sign-in/sign-in.ts';

export interface GreeterHeaderProps {
  /** Types the greeting letter by letter. */
  animateIn: boolean;
  /**
   * Called when the typewriter reports that the text is complete.
   */
  onEntered: () => void;
}

/** The title of the start page. */
export function GreeterHeader({ animateIn, onEntered }: GreeterHeaderProps) {
  return (
    <Title
      tagName="h1"
      size="large"
      weightVariant="emphasized"
      data-testid="greeter-header-greeting"
      className={redactRecordingClassName}
    >
      <TypewriterText
        text={useGreeting()}
        mode="character"
        speed={30}
        duration={150}
        animate={animateIn}
        onComplete={onEntered}
      />
    </Title>
  );
}

function useGreeting(): string {
  const { t } = useTranslation();
  const name = useCurrentAccountName();
  const time = useTimeOfDay();
  // Only the morning's text is given the name, so the others needn't wait for it.
  if (time !== 'morning') return t(`greeting_with_name_${time}`);
  // Another text would be replaced as soon as the name is there. The space keeps the line.
  return name ? t('greeting_with_name_morning', { name }) : '\u00a0';
}

function useTimeOfDay(): 'morning' | 'afternoon' | 'evening' {
  const [hour, setHour] = useState(() => new Date().getHours());
  useEffect(() => {
    // Looks at the clock once a minute, so the greeting turns at most about a minute late. Setting
    // the same hour again changes nothing.
    const timer = setInterval(() => setHour(new Date().getHours()), 60_000);
    return () => clearInterval(timer);
  }, []);
  // Hours 0 to 11 are morning, 12 to 17 afternoon and 18 to 23 evening: 17:59 is still afternoon.
  if (hour < 12) return 'morning';
  return hour < 18 ? 'afternoon' : 'evening';
}
