/*
 * Shows a link's address on a card, with a button that opens it. An empty target gives an error
 * text in place of the address. The caller hears through onShown that the card is there.
 */
import { ExternalLink, type LucideIcon } from 'lucide-react';
import { useEffect } from 'react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useOpenLink } from '../controls/use-open-link.ts';
import * as styles from './link-card.css.ts';

const OpenGlyph = createGlyph(ExternalLink);

export interface LinkCardProps {
  name: string;
  sign: LucideIcon;
  /** "" when the file is broken. */
  target: string;
  onShown: () => void;
}

/** What a file that is only a link leads to, and the way there. */
export function LinkCard({ name, sign: Sign, target, onShown }: LinkCardProps) {
  const intl = useIntl();
  const openLink = useOpenLink();
  // Runs after mounting and again whenever the function is a new one, so callers should pass a
  // stable one if they want a single call.
  useEffect(onShown, [onShown]);
  const broken = intl.formatMessage({
    id: '3V0yAM',
    defaultMessage: 'Can’t show link. Something’s wrong with this file.',
  });
  // The target is shown whatever it is, but the button works only for http and https, in upper or
  // lower case. With "mailto:a" the text appears and the button stays disabled, as it does for an
  // empty target.
  return (
    <div className={styles.place}>
      <div className={styles.card}>
        <Sign className={styles.sign} size={28} strokeWidth={1.5} aria-hidden />
        <h2 className={styles.title}>{name}</h2>
        <p className={target ? styles.target : styles.problem}>{target || broken}</p>
        <Button
          variant="primary"
          disabled={!/^https?:/i.test(target)}
          onClick={() => openLink(target)}
        >
          <UIIcon src={OpenGlyph} />
          {intl.formatMessage({ id: 'vo4vPP', defaultMessage: 'Open in new tab' })}
        </Button>
      </div>
    </div>
  );
}
