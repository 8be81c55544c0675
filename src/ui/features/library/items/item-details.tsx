import { type ReactNode, useEffect, useRef, useState } from 'react';
import { getUiLocale, type PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Building, Edit, Lock, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { getLibraryAttribution } from './attribution.ts';
import { AttributionAvatar } from './item-byline.tsx';
import { BackArrow } from './item-glyphs.ts';
import * as styles from './items.css.ts';
import { isBuiltInItem, type LibraryItem } from './library-item.ts';

export interface ItemActions {
  /** Leads to the list. Absent where the list stands beside the item. */
  onBack?: (() => void) | undefined;
  onUse: (id: string, name: string) => void;
  /** Offered only for the user's own items, as is the next one. */
  onEdit?: (() => void) | undefined;
  onDelete?: ((id: string) => void) | undefined;
}

export interface ItemDetailsProps extends ItemActions {
  item: LibraryItem;
  description: string;
  /** The names that templates and tones have for these things. */
  labels: Record<'use' | 'edit' | 'deleteTitle' | 'deleteDescription', PlainMessageKey>;
  /** Says beside the date in which part of the library the item stands. */
  hasPlace?: boolean;
  /** The preview of the item. */
  children: ReactNode;
}

/** One item of the library, opened: what it is, how it looks and what can be done with it. */
export function ItemDetails({
  item,
  description,
  labels,
  hasPlace = false,
  onBack,
  onUse,
  onEdit,
  onDelete,
  children,
}: ItemDetailsProps) {
  const { t } = useTranslation();
  const [isDeleting, setIsDeleting] = useState(false);
  const { avatar, creatorLabelKey } = getLibraryAttribution(item, useAccount());
  const isMine = item.isOwned === true && !isBuiltInItem(item);
  const root = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The card that was pressed is gone.
    if (document.activeElement === document.body) root.current?.focus();
  }, []);
  return (
    <section ref={root} tabIndex={-1} className={styles.details} aria-label={item.name}>
      <header className={styles.information}>
        {onBack && (
          <Button
            variant="borderless"
            size="small"
            className={styles.back}
            withIconStart={<UIIcon src={BackArrow} />}
            onClick={onBack}
          >
            {t('back')}
          </Button>
        )}
        <h3 className={styles.title}>{item.name}</h3>
        {description && <div className={styles.description}>{description}</div>}
        <div className={styles.facts}>
          <span className={styles.fact}>
            <AttributionAvatar avatar={avatar} />
            {t(creatorLabelKey)}
          </span>
          {item.createdAt && (
            <span className={styles.fact}>
              {t('ai_tool_library_created_at', { date: formatDate(item.createdAt) })}
            </span>
          )}
          {hasPlace && !isBuiltInItem(item) && (
            <span className={styles.fact}>
              {/* Also on the user's own: a lock would say that nobody else has it. */}
              <UIIcon src={item.accessType === 'team' ? Building : Lock} width={13} height={13} />
              {t(isMine ? 'ai_tool_library_your_templates' : 'ai_tool_library_company_templates')}
            </span>
          )}
        </div>
      </header>
      {children}
      <footer className={styles.footer}>
        {isMine && onDelete && (
          <Button
            variant="borderless"
            tone="destructive"
            className={styles.deletion}
            withIconStart={<UIIcon src={Trash} size="small" />}
            onClick={() => setIsDeleting(true)}
          >
            {t('compose_tones_pane_delete')}
          </Button>
        )}
        <span className={styles.spring} />
        {isMine && onEdit && (
          <Button
            variant="opacity"
            withIconStart={<UIIcon src={Edit} size="small" />}
            onClick={onEdit}
          >
            {t(labels.edit)}
          </Button>
        )}
        <Button variant="primary" onClick={() => onUse(item.id, item.name)}>
          {t(labels.use)}
        </Button>
      </footer>
      <ConfirmationDialog
        isOpen={isDeleting}
        tone="destructive"
        title={t(labels.deleteTitle)}
        description={t(labels.deleteDescription)}
        secondaryButtonText={t('cancel')}
        onSecondaryButtonClick={() => setIsDeleting(false)}
        primaryButtonText={t('delete')}
        onPrimaryButtonClick={() => {
          onDelete?.(item.id);
          setIsDeleting(false);
          onBack?.();
        }}
      />
    </section>
  );
}

function formatDate(time: number): string {
  return new Date(time).toLocaleDateString(getUiLocale(), { dateStyle: 'long' });
}
