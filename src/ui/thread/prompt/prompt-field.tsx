import { atom } from 'jotai';
import {
  type ComponentType,
  type ReactNode,
  type RefObject,
  useContext,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { focusBehindModals } from '#ui/design/modal/open-modals.ts';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { takeEarlyTyping } from '#ui/page/early-typing.ts';
import { PromptRefContext } from '../thread-handle.ts';
import type { PromptAttachments } from './prompt-attachments.ts';
import * as styles from './prompt-field.css.ts';
import { SendButton } from './send-button.tsx';
import { sendOnEnter } from './send-on-enter.ts';
import { sendOrKeep } from './send-or-keep.ts';
import { StopButton } from './stop-button.tsx';
import { putBack, unsentTextAtom } from './unsent-text.ts';
import { useTypedText } from './use-typed-text.ts';

/** What `DictationControl` of the feature "dictation" takes. */
export interface PromptDictationProps {
  inputRef: RefObject<HTMLTextAreaElement | null>;
  text: string;
  setText: (text: string) => void;
  containerKey?: string | undefined;
  onActiveChange: (isActive: boolean) => void;
}

export interface PromptFieldProps {
  /** What isn't sent yet is kept by it until the window closes. Without one it goes with the field. */
  conversationId?: string;
  /** What screen readers call the field. Without it, they say that it belongs to a chat. */
  label?: string;
  /** What screen readers call the button that sends, unless it is "Send". */
  sendLabel?: string;
  placeholder: string;
  /** The fewest lines that the field is high. */
  rows?: number;
  /**
   * The text has no spaces around it, and may be empty where something is attached. If this fails the message
   * hasn't left: its text stands in the field again.
   */
  onSend: (text: string) => void | Promise<void>;
  /** An answer is under way: the button stops it, and Enter waits for its end. */
  isRunning: boolean;
  /** Ends the answer. Absent for answers that can't be stopped. */
  onStop?: (() => void) | undefined;
  attachments?: PromptAttachments | undefined;
  /** Further buttons below the text, at the left. */
  controls?: ReactNode;
  /** Further buttons below the text, before the one that sends. */
  endControls?: ReactNode;
  /** The microphone: `DictationControl` of the feature "dictation". */
  Dictation?: ComponentType<PromptDictationProps>;
  /** There is nobody yet who could answer, so nothing can be written. */
  isDisabled?: boolean;
  /** Takes the keyboard when it appears. */
  autoFocus?: boolean;
}

/** Where the user writes to the assistant. In the footer of a `Thread` it gets the keyboard from there. */
export function PromptField({
  conversationId,
  label,
  sendLabel,
  placeholder,
  rows = 1,
  onSend,
  isRunning,
  onStop,
  attachments,
  controls,
  endControls,
  Dictation,
  isDisabled = false,
  autoFocus,
}: PromptFieldProps) {
  const { t } = useTranslation();
  const [text, setText] = useTypedText(
    useMemo(() => (conversationId ? unsentTextAtom(conversationId) : atom('')), [conversationId]),
  );
  const inputRef = useRef<HTMLTextAreaElement>(null);
  useImperativeHandle(
    useContext(PromptRefContext),
    () => ({
      focus: () => inputRef.current && focusBehindModals(inputRef.current),
      hasText: () => inputRef.current?.value !== '',
    }),
    [],
  );
  useLayoutEffect(() => {
    // Whoever comes back to a text goes on at its end. Browsers begin before it.
    const input = inputRef.current;
    input?.setSelectionRange(input.value.length, input.value.length);
  }, []);
  const [isDictating, setIsDictating] = useState(false);
  const hasContent = text.trim() !== '' || attachments?.hasOwnContent === true;
  const { isReading = false, failureCount = 0 } = attachments ?? {};
  const maySend = !isDisabled && hasContent && !isRunning;
  const isReady = maySend && !isReading;
  /** Set while the message waits for its files: how many had failed when the user sent it. */
  const [waitingSince, setWaitingSince] = useState<number>();

  const send = () => {
    if (maySend && isReading) setWaitingSince(failureCount);
    if (!isReady) return;
    setText('');
    void sendOrKeep(
      () => onSend(text.trim()),
      () => putBack(text, setText),
    );
  };
  const endWaiting = useEffectEvent(() => {
    setWaitingSince(undefined);
    if (waitingSince !== undefined && failureCount <= waitingSince) send();
  });
  useEffect(() => {
    if (waitingSince !== undefined && !isReading) endWaiting();
  }, [waitingSince, isReading]);
  return (
    <div className={styles.field} data-is-line={!attachments && !controls && !Dictation}>
      {attachments?.list}
      <TextArea
        ref={inputRef}
        autoFocus={autoFocus}
        disabled={isDisabled}
        isTransparent
        // The browser would write what stands here to the disk, also in temporary chats.
        autoComplete="off"
        rows={rows}
        maxRows={10}
        className={styles.text}
        aria-label={label ?? t('aria_chat_prompt_input')}
        placeholder={placeholder}
        value={text}
        onFocus={() => {
          const early = takeEarlyTyping();
          if (early) setText((written) => written + early);
        }}
        onChange={(event) => {
          // The message isn't whole yet.
          setWaitingSince(undefined);
          setText(event.target.value);
        }}
        onKeyDown={sendOnEnter(send)}
      />
      <div className={styles.controls}>
        {!isDictating && (
          <>
            {!isDisabled && attachments?.addButton}
            {controls}
          </>
        )}
        <div className={styles.end} data-dictating={isDictating}>
          {!isDictating && endControls}
          {Dictation && !isDisabled && (
            <Dictation
              inputRef={inputRef}
              text={text}
              setText={setText}
              containerKey={conversationId}
              onActiveChange={setIsDictating}
            />
          )}
          {isDictating ? null : isRunning && onStop ? (
            <StopButton
              onStop={() => {
                onStop();
                // The button goes, and the user goes on writing.
                inputRef.current?.focus();
              }}
            />
          ) : (
            <SendButton
              label={sendLabel}
              isReady={isReady}
              isWaiting={waitingSince !== undefined}
              onSend={send}
            />
          )}
        </div>
      </div>
    </div>
  );
}
