import { t } from '#i18n/i18n.ts';

/** @param sectionCount with the default one, which has no name. */
export function defaultSectionTitle(sectionCount: number): string {
  return sectionCount <= 1
    ? t('new_section')
    : t('new_section_fallback_title', { sectionNumber: sectionCount });
}
