/*
 * Draws a simplified picture of the place where new tabs are switched, in one of two variants on
 * the same 360 by 150 canvas. SVG paints in source order, so the cards come first, then the
 * highlight, then the chosen entry on top. Shapes without a fill of their own take the one set on
 * the svg element. To screen readers it is a single image with one label.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color } = designTokens;

/** Where new tabs are switched: in the extension's menu, in Safari in the browser's settings. */
export function NewTabPicture({ isSafari }: { isSafari: boolean }) {
  const { t } = useTranslation();
  return (
    <svg
      role="img"
      aria-label={t('disable_vesk_new_tab_tooltip_graphic_alt')}
      viewBox="0 0 360 150"
      width="100%"
      fill={Color['Opacity Surface - State 2']}
    >
      <rect width="360" height="150" rx="12" fill={Color['Background Subtle']} />
      {isSafari ? <BrowserSettings /> : <ExtensionMenu />}
    </svg>
  );
}

/**
 * The highlight spans y 78 to 104 and the chosen entry 87 to 95, so both centre on 91. Move them
 * together.
 */
function ExtensionMenu() {
  return (
    <>
      <rect x="24" y="20" width="232" height="20" rx="10" />
      <circle cx="284" cy="30" r="10" fill={Color['Primary Base']} />
      {[24, 30, 36].map((y) => (
        <circle key={y} cx="316" cy={y} r="2" fill={Color['Text Subtle']} />
      ))}
      <Card x={156} y={50} width={176} height={84} />
      {[62, 112].map((y) => (
        <rect key={y} x="170" y={y} width="96" height="8" rx="4" />
      ))}
      <rect x="162" y="78" width="164" height="26" rx="6" fill={Color['Primary Surface']} />
      <Switched x={170} y={87} />
    </>
  );
}

/**
 * Labels and fields share their centres: a label at 40 with height 8 and a field at 35 with height
 * 18 both centre on 44. The middle row has the highlight in place of a field, from 60 to 84, which
 * centres on 72 like its label at 68.
 */
function BrowserSettings() {
  return (
    <>
      <Card x={24} y={20} width={312} height={110} />
      {[40, 68, 96].map((y) => (
        <rect key={y} x="44" y={y} width="92" height="8" rx="4" />
      ))}
      {[35, 91].map((y) => (
        <rect key={y} x="160" y={y} width="152" height="18" rx="6" />
      ))}
      <rect x="156" y="60" width="160" height="24" rx="6" fill={Color['Primary Surface']} />
      <Switched x={166} y={68} />
    </>
  );
}

/**
 * The argument is spread onto the rect, so its keys have to be SVG attribute names.
 */
function Card(place: { x: number; y: number; width: number; height: number }) {
  return (
    <rect {...place} rx="10" fill={Color['Background Raised']} stroke={Color['Border Subtle']} />
  );
}

/** What is chosen there, with the sign that there is more to choose. */
function Switched({ x, y }: { x: number; y: number }) {
  return (
    <>
      <rect x={x} y={y} width="108" height="8" rx="4" fill={Color['Primary Base']} />
      <path
        d={`M${x + 132} ${y + 1}l4 5l4 -5`}
        fill="none"
        stroke={Color['Primary Base']}
        strokeWidth="2"
      />
    </>
  );
}
