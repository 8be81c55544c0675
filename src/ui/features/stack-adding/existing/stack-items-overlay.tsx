/*
 * Wraps a button in a popover that lists links by name and host, with their number below. The
 * popover asks to open or close through onToggle, and isOpen feeds the answer back. A row whose
 * address toWebLink refuses stays listed but disabled, so openExternalUrl isn't reached from it.
 */
import { type ReactElement, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { toWebLink } from '../links/web-link.ts';
import * as styles from './stack-items-overlay.css.ts';

export interface StackItemsOverlayProps {
  links: readonly { name: string; url: string }[];
  /** A button. Resting on it or pressing it shows the links. */
  children: ReactElement;
}

/** What a stack has, or would have. */
export function StackItemsOverlay({ links, children }: StackItemsOverlayProps) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  // Two links give "2 sources". The text is both the popover's label for screen readers and the
  // line below the list.
  const count = t('compose_num_sources', { count: links.length });
  return (
    <Popover
      open={isOpen}
      onToggle={setIsOpen}
      triggerStrategy="hover"
      openHoverDelay={150}
      hoverBufferTime={150}
      placement="bottom-start"
      spacing="small"
      hasScrollLock={false}
      trapFocus={false}
      withMotion={popoverMotion}
    >
      <Popover.Trigger asChild>{children}</Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={count} maxWidth={360}>
          <ul className={styles.links}>
            {links.map(({ name, url }) => (
              <li key={url}>
                <StylelessButton
                  role="link"
                  className={styles.link}
                  disabled={!toWebLink(url)}
                  onClick={() => openExternalUrl(url)}
                >
                  <LinkFavicon url={url} size={32} />
                  <span className={styles.texts}>
                    <span className={styles.name}>{name}</span>
                    <span className={styles.host}>{URL.parse(url)?.host ?? url}</span>
                  </span>
                </StylelessButton>
              </li>
            ))}
          </ul>
          <p className={styles.count}>{count}</p>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
