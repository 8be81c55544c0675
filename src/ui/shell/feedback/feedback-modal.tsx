/*
 * Collects a report in a dialog and sends it through `submitFeedback`. The account decides on the
 * fields: employees choose a ticket project, others choose between a bug and a suggestion. The
 * inputs live in the state of `FeedbackModal`, which outlasts both a failed sending and the
 * question whether to discard them. A success shows a notice and then calls `onClose`; closing by
 * hand goes through `LossQuestion` once something is written.
 */
import { Bug, Lightbulb } from 'lucide-react';
import { type ReactElement, useId, useState } from 'react';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Message } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { LossQuestion } from '#ui/page/ask-before-loss.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './feedback-modal.css.ts';
import { getOnboardingDebugContext } from './onboarding-debug-context.ts';
import { type Screenshot, ScreenshotField } from './screenshot-field.tsx';
import { type FeedbackType, submitFeedback } from './submit-feedback.ts';
import { supportUrl } from './support-links.ts';
import { TicketProjectSelector } from './ticket-project-selector.tsx';
import { useFilesStayOutside } from './use-files-stay-outside.ts';

/**
 * Limits what is typed into the field. `titlePrefix` travels separately and doesn't count towards
 * it.
 */
const MAX_TITLE_LENGTH = 100;

/**
 * `Other` has an icon and a label although the menu doesn't offer it, since a caller may open the
 * dialog with that type.
 */
const icons = {
  Bug: createGlyph(Bug),
  Suggestion: createGlyph(Lightbulb),
  Other: Message,
};
const labelKeys = {
  Bug: 'bug_feedback',
  Suggestion: 'suggestion_feedback',
  Other: 'other_feedback',
} as const;

export interface FeedbackModalProps {
  defaultFeedbackType?: FeedbackType;
  defaultTitle?: string;
  /** Precedes the title of the ticket, such as "[DailySummary]". */
  titlePrefix?: string;
  /** The report doesn't say which apps are connected. */
  omitConnections?: boolean;
  /** What the makers have to know of the thing that the report is about, by name. */
  details?: Readonly<Record<string, string>>;
  onClose: () => void;
}

/** Lets the user tell the makers of a fault or a wish. */
export function FeedbackModal({
  defaultFeedbackType = 'Bug',
  defaultTitle = '',
  titlePrefix,
  omitConnections,
  details,
  onClose,
}: FeedbackModalProps) {
  const { t } = useTranslation();
  // Whatever isn't exactly `true` counts as no employee, so the general form is the fallback.
  const isEmployee = isEmployeeAccount(useAccount()) === true;
  // The defaults are read on the first render only; if these props change later, the fields keep
  // what they hold.
  const [type, setType] = useState(defaultFeedbackType);
  const [title, setTitle] = useState(defaultTitle);
  const [body, setBody] = useState('');
  const [project, setProject] = useState<string>();
  const [screenshot, setScreenshot] = useState<Screenshot>();
  const [isSending, setIsSending] = useState(false);
  /** The user is asked whether what they have written may go. */
  const [isLeaving, setIsLeaving] = useState(false);
  const blurbId = useId();
  // The function needs the element of the overlay, which exists only once the modal is open, so it
  // is called from `onAfterOpen`.
  const keepFilesInside = useFilesStayOutside();

  const send = async () => {
    // Made anew for each attempt, so a second try after a failure has its own id, and the tag
    // below changes with it.
    const traceId = crypto.randomUUID();
    // What fails from here on can be found by the report.
    if (hasCrashReporterClient()) crashReporterClient.setTag('feedback_trace_id', traceId);
    // Set before the first `await`, so that the button is already disabled while the onboarding
    // context is being gathered and a second click can't send the report twice.
    setIsSending(true);
    // The screenshot goes without the head of its data URL: "data:image/png;base64,eA==" becomes
    // "eA==". The pattern also takes types with a plus sign, such as "svg+xml". With no screenshot
    // the field is undefined.
    const outcome = await submitFeedback({
      title,
      body,
      feedbackType: type,
      screenCapture: screenshot?.dataUrl.replace(/^data:image\/[a-z+]+;base64,/, ''),
      traceId,
      titlePrefix,
      omitConnections,
      details,
      onboardingContext: await getOnboardingDebugContext(),
      projectOverride: project,
    });
    setIsSending(false);
    // Returns before `onClose`, so the dialog stays with everything in it and the user can send
    // again.
    if (!outcome.success) return showSnackbar({ title: t('feedback_failed') });
    const { jiraIssueKey: key } = outcome;
    const { ticketsUrl } = buildSettings;
    // The button that opens the ticket needs three things: an employee, a key in the answer and a
    // tickets address in the build. If one is missing, the spread adds nothing and the notice has
    // no `buttons`.
    showSnackbar({
      title: t('feedback_received'),
      ...(isEmployee &&
        key &&
        ticketsUrl && {
          buttons: [{ label: key, onClick: () => openExternalUrl(`${ticketsUrl}/${key}`) }],
        }),
    });
    // Also reached when the user has left the dialog during the sending, so a caller's `onClose`
    // must not close whatever stands there by then.
    onClose();
  };

  // A body of blanks counts as nothing, but a changed title counts even when it was emptied. The
  // type and the project are left out: choosing them again costs little, and they don't hold up
  // the closing.
  const isWritten = body.trim() !== '' || title !== defaultTitle || screenshot !== undefined;
  // Takes the place of the modal but not of this component, so the state above survives and
  // staying brings the fields back filled. It must come after the hooks, which have to run on
  // every render.
  if (isLeaving) return <LossQuestion onLeave={onClose} onStay={() => setIsLeaving(false)} />;
  return (
    <Modal
      open
      isCentered
      aria-describedby={blurbId}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={isWritten ? () => setIsLeaving(true) : onClose}
      onAfterOpen={({ overlayEl }) => keepFilesInside(overlayEl)}
    >
      <Modal.Header>
        <Modal.Title>{t('feedback_modal_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body className={styles.body}>
        <Text id={blurbId} size="small" color="subtle">
          <Blurb isEmployee={isEmployee} />
        </Text>
        {!isEmployee && <TypeSelector type={type} onChange={setType} />}
        <TextInput.Container>
          <TextInput.Input
            autoFocus
            value={title}
            maxLength={MAX_TITLE_LENGTH}
            onChange={(event) => setTitle(event.target.value)}
            placeholder={t(
              isEmployee
                ? 'feedback_modal_title_bug_placeholder'
                : 'feedback_modal_title_placeholder',
            )}
          />
        </TextInput.Container>
        <TextArea
          rows={10}
          value={body}
          onChange={(event) => setBody(event.target.value)}
          placeholder={t(
            isEmployee ? 'feedback_modal_body_bug_placeholder' : 'feedback_modal_body_placeholder',
          )}
        />
        {isEmployee && <TicketProjectSelector value={project} onChange={setProject} />}
        <ScreenshotField screenshot={screenshot} onChange={setScreenshot} />
      </Modal.Body>
      <Modal.Footer hasTopBorder>
        {isSending && <Spinner size="small" aria-valuetext={t('loading')} />}
        <Button
          variant="primary"
          disabled={isSending || !title.trim() || !body.trim()}
          onClick={() => void send()}
        >
          {t('feedback_modal_cta_text')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

/**
 * Employees are pointed to the product team, others to support.
 */
function Blurb({ isEmployee }: { isEmployee: boolean }) {
  const { t } = useTranslation();
  if (isEmployee) {
    return (
      <TranslatedText
        i18nKey="feedback_modal_bug_blurb"
        components={[linkTo(buildSettings.productTeamUrl)]}
      />
    );
  }
  // Without a support address the whole second sentence is left out, rather than shown with
  // nothing to click.
  const support = supportUrl();
  return (
    <>
      {t('feedback_modal_blurb')}
      {support && (
        <>
          {'\u00a0'}
          <TranslatedText i18nKey="feedback_modal_contact_blurb" components={[linkTo(support)]} />
        </>
      )}
    </>
  );
}

/** Plain words where this build names no such page. */
function linkTo(url: string): ReactElement {
  // The translation needs an element to put its words into, so a bare span stands in for the link.
  if (!url) return <span />;
  return <StylelessButton className={styles.link} onClick={() => openExternalUrl(url)} />;
}

interface TypeSelectorProps {
  type: FeedbackType;
  onChange: (type: FeedbackType) => void;
}

/**
 * Holds no choice of its own: the parent passes `type` in and gets the new one through `onChange`.
 */
function TypeSelector({ type, onChange }: TypeSelectorProps) {
  const { t } = useTranslation();
  // Follows the menu's own toggling, and serves only to show the chip as selected while the menu
  // is open.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <DropdownMenu
      placement="bottom-start"
      onToggle={setIsOpen}
      anchor={
        <Chip
          withDropdownIcon
          isSelected={isOpen}
          aria-label={`${t('feedback_modal_type_dropdown_default')}: ${t(labelKeys[type])}`}
          // What opens the menu is given by the menu.
          onClick={() => {}}
        >
          <Chip.IconAccessory>
            <UIIcon src={icons[type]} size="small" />
          </Chip.IconAccessory>
          <Chip.Content>{t(labelKeys[type])}</Chip.Content>
        </Chip>
      }
      config={{
        sections: [
          (['Bug', 'Suggestion'] as const).map((option) => ({
            key: option,
            title: t(labelKeys[option]),
            leftAccessory: <UIIcon src={icons[option]} size="small" />,
            selected: option === type,
            // The parent sets its state by this, and the chip then takes its icon, label and
            // spoken name from the new `type`.
            onClick: () => onChange(option),
          })),
        ],
      }}
    />
  );
}
