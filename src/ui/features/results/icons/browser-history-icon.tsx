import { Monitor } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';

/** For pages that were visited on this machine. */
export function BrowserHistoryIcon({ size = 16 }: { size?: number }) {
  return <UIIcon src={Monitor} width={size} height={size} />;
}
