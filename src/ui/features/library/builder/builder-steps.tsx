/*
 * Shows the steps of the builder as a numbered list. The order of the list alone decides which
 * steps count as done, and the styles read that from the attributes set here.
 */
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './builder.css.ts';

export type BuilderStep = 'sources' | 'preview' | 'save';

/**
 * A step missing here would get the place -1, and nothing would be marked.
 */
const steps: readonly { name: BuilderStep; label: PlainMessageKey }[] = [
  { name: 'sources', label: 'assistant_ai_tool_sources' },
  { name: 'preview', label: 'compose_settings_preview_label' },
  { name: 'save', label: 'compose_tones_pane_save' },
];

/** How far the user has come. */
export function BuilderSteps({ current }: { current: BuilderStep }) {
  const { t } = useTranslation();
  // For 'preview' this is 1: the first step gets a check, the second is current and shows 2, the
  // third shows 3.
  const place = steps.findIndex(({ name }) => name === current);
  return (
    <ol className={styles.steps}>
      {steps.map(({ name, label }, index) => (
        <li
          key={name}
          className={styles.step}
          aria-current={index === place ? 'step' : undefined}
          data-is-done={index < place}
        >
          <span className={styles.stepMark} aria-hidden="true">
            {index < place ? <UIIcon src={Check} width={12} height={12} /> : index + 1}
          </span>
          {t(label)}
        </li>
      ))}
    </ol>
  );
}
