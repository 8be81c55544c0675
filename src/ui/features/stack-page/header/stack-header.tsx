import { useTranslation } from '#i18n/use-translation.ts';
import { stackBannerUrl, stackLogoUrl } from '#stack-model/stack.ts';
import { stackColors } from '#ui/design/stack-sign/stack-colors.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { StackIcon } from '#ui/features/stacks/entry.ts';
import { column } from '../page/stack-detail-page.css.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './stack-header.css.ts';

/** What a stack is: its cover, sign, name and description. */
export function StackHeader() {
  const { t } = useTranslation();
  const { stack } = useStackPage();
  const { name, description, color_index = 0, custom_color, emoji } = stack?.stack_data ?? {};
  const { bright, dark } = stackColors(color_index);
  const bannerUrl = stackBannerUrl(stack);
  return (
    <header>
      <div
        className={styles.cover}
        style={inlineVars({ [styles.band]: `light-dark(${bright.band}, ${dark.band})` })}
      >
        {bannerUrl && <img src={bannerUrl} alt="" className={styles.coverImage} />}
      </div>
      <div className={column}>
        <span className={styles.sign}>
          <StackIcon
            size={64}
            colorIndex={color_index}
            customColor={custom_color}
            emoji={emoji}
            iconUrl={stackLogoUrl(stack)}
          />
        </span>
        <h1 className={styles.title}>{name || t('untitled_stack')}</h1>
        {description && <p className={styles.description}>{description}</p>}
      </div>
    </header>
  );
}
