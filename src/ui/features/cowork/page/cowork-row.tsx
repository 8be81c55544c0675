import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { GlobalNavLink, type GlobalNavLinkProps } from '#ui/shell/navigation/global-nav-link.tsx';

/** In the navigation, for those who have cowork. */
export function CoworkRow(props: GlobalNavLinkProps) {
  const isOn = useFeatureEnabled('vesk_2026_02_18_cowork', false);
  return isOn && <GlobalNavLink {...props} />;
}
