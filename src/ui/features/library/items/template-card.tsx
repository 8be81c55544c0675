import { memo, type RefObject, useDeferredValue, useLayoutEffect, useRef, useState } from 'react';
import Markdown, { type Components, type Options } from 'react-markdown';
import remarkGfm from 'remark-gfm';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ItemByline } from './item-byline.tsx';
import * as styles from './items.css.ts';
import { keepLines } from './keep-lines.ts';
import type { LibraryTemplate } from './library-item.ts';

export interface TemplateCardProps {
  template: LibraryTemplate;
  onClick: () => void;
  /** The template is the one that the draft is written by. */
  isSelected: boolean;
}

/** A template by its shape and name. */
export function TemplateCard({ template, onClick, isSelected }: TemplateCardProps) {
  const card = useRef<HTMLButtonElement>(null);
  const isDrawn = useIsDrawn(card);
  // Many of them take longer than a frame: the cards come first.
  const markdown = useDeferredValue(isDrawn ? template.templateContent : '', '');
  return (
    <StylelessButton
      ref={card}
      className={styles.templateCard}
      data-is-selected={isSelected}
      onClick={onClick}
    >
      <span className={styles.thumbnail}>
        <Miniature markdown={markdown} />
        {isSelected && <SelectedBadge />}
      </span>
      <span className={styles.name}>{template.name}</span>
      <ItemByline item={template} />
    </StylelessButton>
  );
}

/** From the first time on that the element comes near the view. Its style lets the browser leave it out. */
function useIsDrawn(element: RefObject<HTMLElement | null>): boolean {
  const [isDrawn, setIsDrawn] = useState(false);
  useLayoutEffect(() => {
    const { current } = element;
    const look = (event: Event) => {
      if (event instanceof ContentVisibilityAutoStateChangeEvent && !event.skipped)
        setIsDrawn(true);
    };
    current?.addEventListener('contentvisibilityautostatechange', look);
    return () => current?.removeEventListener('contentvisibilityautostatechange', look);
  }, [element]);
  return isDrawn;
}

export function SelectedBadge() {
  const { t } = useTranslation();
  return (
    <span className={styles.check} role="img" aria-label={t('assist_template_selected_label')}>
      <UIIcon src={Check} width={14} height={14} />
    </span>
  );
}

/** More than that doesn't fit. */
const mostCharacters = 1200;

const components: Components = {
  h4: 'h3',
  h5: 'h3',
  h6: 'h3',
};
/** Of everything else only the text is left. */
const blocks = [
  ...['h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'p', 'ul', 'ol', 'li', 'br'],
  ...['table', 'thead', 'tbody', 'tr', 'th', 'td'],
];
const remarkPlugins: Options['remarkPlugins'] = [[remarkGfm, { singleTilde: false }]];

const Miniature = memo(function Miniature({ markdown }: { markdown: string }) {
  return (
    <div className={styles.miniature} aria-hidden="true">
      <Markdown
        remarkPlugins={remarkPlugins}
        allowedElements={blocks}
        unwrapDisallowed
        components={components}
      >
        {keepLines(markdown.slice(0, mostCharacters))}
      </Markdown>
    </div>
  );
});
