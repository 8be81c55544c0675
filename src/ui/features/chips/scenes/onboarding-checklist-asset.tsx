/*
 * Looks up a colour and a picture by the name of a first step and renders the one on a stage of
 * the other, out of reach of screen readers. Local wrappers supply translated texts to the typing
 * and writing pictures. The download and extension pictures sit behind dynamic imports, so a
 * bundler can split them off.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { ConnectAsset } from './connect-asset.tsx';
import { StackCards } from './stack-cards.tsx';
import { Stage, type StageProps } from './stage.tsx';
import { StreamingDocAsset } from './streaming-doc-asset.tsx';
import { TypingSearchAsset } from './typing-search-asset.tsx';

export type ChecklistIllustration =
  'chat' | 'connect' | 'write' | 'organize' | 'download' | 'extension';

/**
 * Must name every illustration, or the type check fails; blue serves two of them.
 */
const colors: Readonly<Record<ChecklistIllustration, StageProps['color']>> = {
  chat: 'blue',
  connect: 'lime',
  write: 'yellow',
  organize: 'red',
  download: 'blue',
  extension: 'purple',
};

/**
 * Nothing passes props to these components, so each must work without any. The late ones are made
 * once per module, which keeps their type the same from render to render.
 */
const pictures = {
  chat: SearchScene,
  connect: ConnectAsset,
  write: DocumentScene,
  organize: StackCards,
  download: latePart(
    async () => (await import('./download-desktop-animation.tsx')).DownloadDesktopAnimation,
  ),
  extension: latePart(async () => (await import('./extension-scene.tsx')).ExtensionScene),
};

/** A small moving picture of what a first step is about. It only decorates. */
export function OnboardingChecklistAsset({
  illustration,
}: {
  illustration: ChecklistIllustration;
}) {
  // Another illustration means another component type, so React drops the old picture with its
  // state and timers.
  const Picture = pictures[illustration];
  return (
    <div aria-hidden="true">
      <Stage color={colors[illustration]}>
        <Picture />
      </Stage>
    </div>
  );
}

function SearchScene() {
  const { t } = useTranslation();
  return (
    <TypingSearchAsset
      placeholder={t('onboarding_checklist_asset_search_placeholder')}
      prompts={[
        t('onboarding_checklist_asset_search_prompt_1'),
        t('onboarding_checklist_asset_search_prompt_2'),
        t('onboarding_checklist_asset_search_prompt_3'),
      ]}
    />
  );
}

function DocumentScene() {
  const { t } = useTranslation();
  return (
    <StreamingDocAsset
      title={t('onboarding_checklist_asset_doc_title')}
      heading={t('onboarding_checklist_asset_doc_heading')}
      body={t('onboarding_checklist_asset_doc_body')}
      isLooping
    />
  );
}
