/*
 * Lets the user edit one text and stores it. `useEditedText` lays unsaved typing over the stored
 * text, and the field shows the result. Save and reset both go through `store`, which drops the
 * unsaved text only after the write has succeeded; a failure is logged and shown in a snackbar,
 * and the field stays as it was. `useSavedNotice` runs the short confirmation after a save.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { describeFailure } from '#ui/page/queries/describe-failure.ts';
import { keepUnsentText } from '#ui/thread/prompt/keep-unsent-text.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { useTypedText } from '#ui/thread/prompt/use-typed-text.ts';
import { longestTuningPrompt, useMeetingPrepTuning } from '../prep/use-meeting-prep-tuning.ts';
import * as styles from './meeting-prep-tuning-panel.css.ts';

const log = tagged('meeting-prep');
const noticeMs = 3000;
const fieldId = 'meeting-prep-tuning';

export interface MeetingPrepTuningPanelProps {
  onClose?: () => void;
  /** Called after the text has been stored. */
  onSend?: () => void;
}

/** What the user wants otherwise in all their briefs. */
export function MeetingPrepTuningPanel({ onClose, onSend }: MeetingPrepTuningPanelProps) {
  const { t } = useTranslation();
  // Both buttons stay disabled until `hydrated` is true, since before that there is no stored text
  // to compare with. Typing is possible all the while.
  const { tuningPrompt, hydrated, setPrompt, clearPrompt, refetch } = useMeetingPrepTuning();
  // Whoever writes a new wish sees the one that it takes the place of.
  useEffect(() => void refetch(), [refetch]);
  const { text, setText, forgetText } = useEditedText(tuningPrompt);
  const { isSavedShown, showSaved, hideSaved } = useSavedNotice();

  /** The text stays where it is until it is stored. */
  const store = async (write: () => Promise<void>, onStored: () => void) => {
    try {
      await write();
      // Reached only when the write has resolved. A rejection goes straight to the catch, so the
      // unsaved text isn't dropped.
      onStored();
    } catch (error) {
      log.errorRemoteNoPii('The tuning prompt was not stored', error);
      showSnackbar({ title: describeFailure(error) });
    }
  };
  const save = () =>
    store(
      () => setPrompt(text),
      () => {
        // `text` is what the field held when the button was pressed. If the user typed on from "Be
        // brief" to "Be brief please" during the write, the longer text doesn't match and stays.
        forgetText(text);
        onSend?.();
        showSaved();
      },
    );
  const reset = () =>
    store(clearPrompt, () => {
      // Takes the text that was in the field at the click, not the empty one that was stored,
      // because only a match with it clears the unsaved text.
      forgetText(text);
      // A notice from a save moments ago would otherwise still say that the text is saved beside
      // the field that was just reset.
      hideSaved();
    });

  return (
    <section aria-label={t('meeting_prep_tuning_title')} className={styles.panel}>
      <div className={styles.row}>
        <strong className={styles.title}>{t('meeting_prep_tuning_title')}</strong>
        {onClose && (
          <Tooltip title={t('close')}>
            <IconButton
              variant="transparent"
              size="small"
              aria-label={t('close')}
              onClick={onClose}
            >
              <UIIcon src={Close} size="small" />
            </IconButton>
          </Tooltip>
        )}
      </div>
      <p className={styles.description}>{t('meeting_prep_tuning_description')}</p>
      <TextArea
        aria-label={t('meeting_prep_tuning_title')}
        placeholder={t('meeting_prep_tuning_placeholder')}
        rows={3}
        maxRows={8}
        maxLength={longestTuningPrompt}
        value={text}
        onChange={({ target }) => setText(target.value.slice(0, longestTuningPrompt))}
      />
      <div className={styles.row}>
        <span className={styles.count}>
          {t('meeting_prep_tuning_char_count', { count: text.length, max: longestTuningPrompt })}
        </span>
        <Button
          variant="borderless"
          size="small"
          disabled={!hydrated || (!tuningPrompt && !text)}
          onClick={() => void reset()}
        >
          {t('meeting_prep_tuning_reset')}
        </Button>
        <Button
          variant="primary"
          size="small"
          disabled={!hydrated || text === tuningPrompt}
          onClick={() => void save()}
        >
          {t('meeting_prep_tuning_save')}
        </Button>
      </div>
      <div role="status" aria-live="polite" className={styles.saved}>
        {isSavedShown && t('meeting_prep_tuning_saved')}
      </div>
    </section>
  );
}

/** What the user has changed stays when the panel closes, until it is stored. */
function useEditedText(tuningPrompt: string) {
  const [unsaved, setUnsaved] = useTypedText(unsentTextAtom(fieldId));
  // An empty `unsaved` means that nothing was changed, so it can't also say that the user deleted
  // everything. Without this flag, removing the last character would bring the stored text back
  // into the field.
  const [isEmptied, setIsEmptied] = useState(false);
  useEffect(() => void keepUnsentText(fieldId), []);
  const write = (next: string) => {
    // Typing one's way back to the stored text counts as no change. With "Be brief" stored, "Be
    // brie" is held as unsaved, and adding the "f" empties it again, so the field follows the
    // stored text from then on.
    setUnsaved(next === tuningPrompt ? '' : next);
    setIsEmptied(next === '');
  };
  return {
    text: unsaved || (isEmptied ? '' : tuningPrompt),
    setText: write,
    /** Unless the user has gone on with it. */
    forgetText(stored: string) {
      // The updater form compares with the newest text, not with that of the render in which the
      // save began.
      setUnsaved((current) => (current === stored ? '' : current));
      setIsEmptied(false);
    },
  };
}

function useSavedNotice() {
  const [isSavedShown, setIsSavedShown] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Reads the ref at unmount, so it stops whichever timer was started last.
  useEffect(() => () => clearTimeout(timer.current), []);
  const hideSaved = () => {
    clearTimeout(timer.current);
    setIsSavedShown(false);
  };
  const showSaved = () => {
    // Stops the timer of an earlier notice first. Of two saves at 0 and 2000 ms, the first timer
    // would hide the second notice at 3000; this way it stays until 5000.
    hideSaved();
    setIsSavedShown(true);
    timer.current = setTimeout(hideSaved, noticeMs);
  };
  return { isSavedShown, showSaved, hideSaved };
}
