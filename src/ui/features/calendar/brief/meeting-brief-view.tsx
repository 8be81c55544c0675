/*
 * Turns a brief into a column of headed sections and leaves out those without content.
 * MeetingBriefView picks the parts, and the sections share one frame for their heading and hand
 * sources or links on to the pills. The data flows one way, from the brief down. The only state is
 * whether a question is expanded, kept in its own row.
 */
import { type ReactNode, useId, useState } from 'react';
import type { SearchResult } from '#api/search-result.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type {
  KeyAttendee,
  MeetingActionItem,
  MeetingBrief,
  MeetingBriefSource,
  PredictedQuestion,
} from '#meeting-model/meeting-brief.ts';
import { getInitials } from '#runtime/text/person-name.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { pickAvatarPalette } from '#ui/design/avatar/avatar-palette.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronDown } from '#ui/design/icons/component-glyphs.ts';
import { ChevronUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './meeting-brief.css.ts';
import { type BriefLink, BriefLinks, isWebLink, SourcePills } from './source-pills.tsx';

export interface MeetingBriefViewProps {
  brief: MeetingBrief;
  /** Stands beside the heading of the background. */
  backgroundHeaderAction?: ReactNode;
}

/** A brief, to be read from top to bottom. What it knows nothing about isn't there. */
export function MeetingBriefView({ brief, backgroundHeaderAction }: MeetingBriefViewProps) {
  const { backgroundFull, background, backgroundSources } = brief;
  const { actionItems, predictedQuestions, relatedDocs, keyAttendees } = brief;
  // An empty full text falls back to the short one too: '' and 'Prices' give 'Prices'. When both
  // are empty, the section is left out together with the action in its header.
  const text = backgroundFull || background;
  // The related documents are rendered without a check on their number, because that section first
  // has to drop unusable entries and then decides for itself.
  return (
    <>
      {text && (
        <BackgroundSection
          text={text}
          sources={backgroundSources}
          headerAction={backgroundHeaderAction}
        />
      )}
      {actionItems.length > 0 && <ActionItemsSection items={actionItems} />}
      {predictedQuestions.length > 0 && (
        <PredictedQuestionsSection questions={predictedQuestions} />
      )}
      <RelatedDocumentsSection docs={relatedDocs} />
      {keyAttendees.length > 0 && <KeyAttendeesSection attendees={keyAttendees} />}
    </>
  );
}

interface SectionProps {
  name: string;
  headerAction?: ReactNode;
  children: ReactNode;
}

/**
 * The generated id ties the region to its heading, so assistive technology announces the section
 * by name. It has to differ between sections, which a fixed id would not.
 */
function Section({ name, headerAction, children }: SectionProps) {
  const id = useId();
  return (
    <section aria-labelledby={id}>
      <div className={styles.sectionHeader}>
        <h3 id={id} className={styles.sectionName}>
          {name}
        </h3>
        {headerAction}
      </div>
      {children}
    </section>
  );
}

interface BackgroundSectionProps {
  text: string;
  /**
   * May be undefined, and is passed on to SourcePills as it is.
   */
  sources: readonly MeetingBriefSource[] | undefined;
  headerAction?: ReactNode;
}

export function BackgroundSection({ text, sources, headerAction }: BackgroundSectionProps) {
  const { t } = useTranslation();
  return (
    <Section name={t('meeting_brief_background')} headerAction={headerAction}>
      <p className={styles.text}>{text}</p>
      <SourcePills sources={sources} />
    </Section>
  );
}

/**
 * The text of an item is its React key, so the items of one list need distinct texts. The owner is
 * left out when empty, while the sources are handed on regardless.
 */
export function ActionItemsSection({ items }: { items: readonly MeetingActionItem[] }) {
  const { t } = useTranslation();
  return (
    <Section name={t('meeting_brief_open_action_items')}>
      <ul className={styles.list}>
        {items.map(({ text, owner, sources }) => (
          <li key={text} className={styles.item}>
            {text}
            <div className={styles.itemDetails}>
              {owner && <span className={styles.detail}>{owner}</span>}
              <SourcePills sources={sources} />
            </div>
          </li>
        ))}
      </ul>
    </Section>
  );
}

/**
 * Rows are keyed by the question, so an expanded row keeps its state when the list changes around
 * it.
 */
function PredictedQuestionsSection({ questions }: { questions: readonly PredictedQuestion[] }) {
  const { t } = useTranslation();
  return (
    <Section name={t('meeting_brief_predicted_questions')}>
      <ul className={styles.questions}>
        {questions.map((question) => (
          <PredictedQuestionRow key={question.question} question={question} />
        ))}
      </ul>
    </Section>
  );
}

/**
 * Rows open independently of each other, and the answer is mounted only while its row is open.
 */
export function PredictedQuestionRow({ question }: { question: PredictedQuestion }) {
  const [isExpanded, setIsExpanded] = useState(false);
  // When closed, data-open is undefined so that React omits the attribute. A plain false would be
  // written out as "false", and the style that matches the mere presence of data-open would apply
  // to closed rows as well.
  return (
    <li className={styles.question} data-open={isExpanded || undefined}>
      <StylelessButton
        className={styles.questionButton}
        aria-expanded={isExpanded}
        onClick={() => setIsExpanded(!isExpanded)}
      >
        {question.question}
        <UIIcon src={isExpanded ? ChevronUp : ChevronDown} size="small" />
      </StylelessButton>
      {isExpanded && (
        <div className={styles.answer}>
          {question.answer}
          <SourcePills sources={question.sources} />
        </div>
      )}
    </li>
  );
}

/**
 * Lists the documents that can be opened as web links. Of three documents, one without a title and
 * one whose address isn't a web link, a single link remains.
 */
export function RelatedDocumentsSection({ docs }: { docs: readonly SearchResult[] }) {
  const { t } = useTranslation();
  // Filters and converts in one pass: an entry yields one link or none. A missing or empty
  // connector name becomes 'havlund', so a link always has one.
  const links = docs.flatMap(({ url, title, connectorInfo }): BriefLink[] =>
    url && title && isWebLink(url)
      ? [{ url, title, connectorName: connectorInfo?.connectorName || 'havlund' }]
      : [],
  );
  // Checked after filtering, since a list that wasn't empty may have lost all its entries, and the
  // heading would then stand alone.
  if (links.length === 0) return null;
  return (
    <Section name={t('meeting_brief_related_documents')}>
      <BriefLinks links={links} />
    </Section>
  );
}

/**
 * The email is preferred as the key because two attendees may share a name. The name serves when
 * there is no email.
 */
function KeyAttendeesSection({ attendees }: { attendees: readonly KeyAttendee[] }) {
  const { t } = useTranslation();
  return (
    <Section name={t('meeting_brief_key_attendees')}>
      <ul className={styles.people}>
        {attendees.map((attendee) => (
          <KeyAttendeeChip key={attendee.email || attendee.name} attendee={attendee} />
        ))}
      </ul>
    </Section>
  );
}

/**
 * The colour goes by email first, the initials and the label by name first. An attendee without a
 * name is therefore shown by email throughout. The avatar is hidden from assistive technology, as
 * the text beside it already says who is meant.
 */
export function KeyAttendeeChip({ attendee }: { attendee: KeyAttendee }) {
  const { name, email, role } = attendee;
  return (
    <li className={styles.person}>
      <Avatar size="small" hasNoOutline aria-hidden colorPalette={pickAvatarPalette(email || name)}>
        {getInitials(name || email)}
      </Avatar>
      <span className={styles.personText}>
        <strong className={styles.personName}>{name || email}</strong>
        {role && <span className={styles.detail}>{role}</span>}
      </span>
    </li>
  );
}
