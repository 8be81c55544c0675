import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Microphone } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { latePart } from '#ui/page/late-part.tsx';
import type { DictationOptions } from '../insertion/use-omnibox-dictation.ts';

const RunningDictation = latePart(
  async () => (await import('./running-dictation.tsx')).RunningDictation,
);

export interface DictationControlProps extends DictationOptions {
  /** Leaves room for the text, which stands in the same line. */
  isCompact?: boolean;
  /** Called with true when the user begins to speak, and with false when the text is there. */
  onActiveChange?: (isActive: boolean) => void;
}

/** The microphone of a field. While the user speaks, the controls of that take the row that it stands in. */
export function DictationControl({ onActiveChange, ...others }: DictationControlProps) {
  const [startCount, setStartCount] = useState(0);
  const [isActive, setIsActive] = useState(false);
  return (
    <>
      {!isActive && <VeskTalkMicButton onStartRecording={() => setStartCount(startCount + 1)} />}
      {startCount > 0 && (
        <RunningDictation
          {...others}
          startCount={startCount}
          isShown={isActive}
          onActiveChange={(next) => {
            setIsActive(next);
            onActiveChange?.(next);
          }}
        />
      )}
    </>
  );
}

function VeskTalkMicButton({ onStartRecording }: { onStartRecording: () => void }) {
  const { t } = useTranslation();
  return (
    <Tooltip title={t('dictate')}>
      <IconButton
        variant="transparent"
        size="medium"
        shape="circular"
        aria-label={t('dictate')}
        onPointerEnter={RunningDictation.prepare}
        onFocus={RunningDictation.prepare}
        onClick={onStartRecording}
      >
        <UIIcon src={Microphone} width={18} height={18} />
      </IconButton>
    </Tooltip>
  );
}
