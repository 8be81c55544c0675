/** What the cloud's assistant finds worth the user's time today, one subject a card. */
export interface DailyBriefCard {
  id: string;
  /** One of `cardLayouts`, or one that only newer clouds know. */
  type: string;
  /** Cards with lower numbers come first. */
  priority: number;
  layout: DailyBriefCardLayout;
  title?: string;
  summary?: string;
  source?: { label: string; iconKey?: string };
  footer?: DailyBriefFooter;
  items?: readonly DailyBriefItem[];
  metrics?: readonly DailyBriefMetric[];
  people?: readonly DailyBriefPerson[];
  media?: { urls: readonly [string]; mode: 'single' };
  reasoning?: DailyBriefReasoning;
  /** Only the calendar's card has them, which is made on this machine. */
  meetings?: readonly DailyBriefMeeting[];
  /** The cards of several people, which are shown as this one. */
  teammateCards?: readonly DailyBriefCard[];
}

export type DailyBriefCardLayout = 'list' | 'metric' | 'hero' | 'compact';

export interface DailyBriefFooter {
  attribution: string;
  avatarName?: string;
  variant?: 'inline';
}

export interface DailyBriefItem {
  id?: string;
  title: string;
  subtitle?: string;
  /** The type of the app that the item comes from. */
  iconKey?: string;
  url?: string;
  badge?: string;
  timestamp?: string;
  sourceLabel?: string;
}

export interface DailyBriefMetric {
  id: string;
  label: string;
  value: string;
  change?: string;
  direction?: 'up' | 'down';
}

export interface DailyBriefPerson {
  name: string;
  email?: string;
}

/** Why the card is there, as the assistant tells it. */
export interface DailyBriefReasoning {
  reasoning: string;
  priorityLabel?: 'high' | 'medium' | 'low';
  /** How sure the assistant is, in percent. */
  confidence?: number;
  signals: readonly string[];
}

export interface DailyBriefMeeting {
  id: string;
  title: string;
  /** When the meeting begins, in milliseconds since the epoch. */
  startTime: number;
  endTime: number;
  isAllDay: boolean;
  attendees: readonly { displayName?: string; email?: string }[];
  attendeesCount: number;
  meetingUrl?: string;
  calendarUrl?: string;
  status: DailyBriefMeetingStatus;
  /** The meeting overlaps another one. */
  hasConflict?: boolean;
}

export type DailyBriefMeetingStatus = 'ended' | 'in-progress' | 'soon' | 'future';

const cardLayouts: Readonly<Record<string, DailyBriefCardLayout>> = {
  'action-required': 'list',
  'suggested-tasks': 'list',
  'teammate-docs': 'list',
  'calendar-meetings': 'list',
  'cross-app-context': 'list',
  'weekly-trends': 'metric',
  'stock-ticker': 'metric',
  'app-activity': 'hero',
  'news-article': 'hero',
  'multimedia-preview': 'hero',
  'recurring-task': 'compact',
  'company-update': 'compact',
};

export function getDailyBriefCardLayout({ type }: { type: string }): DailyBriefCardLayout {
  return Object.hasOwn(cardLayouts, type) ? (cardLayouts[type] ?? 'compact') : 'compact';
}

export const byPriority = (one: DailyBriefCard, other: DailyBriefCard) =>
  one.priority - other.priority;

/** Whether its view would have anything in it. */
export function isShownDailyBriefCard(card: DailyBriefCard): boolean {
  const { type, title, summary, items, metrics, people, media, meetings, teammateCards } = card;
  const hasItems = Boolean(items?.length);
  switch (type) {
    case 'action-required':
    case 'suggested-tasks':
      return hasItems;
    case 'calendar-meetings':
      return meetings !== undefined;
    case 'weekly-trends':
    case 'stock-ticker':
      return Boolean(metrics?.length);
    case 'cross-app-context':
    case 'teammate-docs':
      return hasItems || Boolean(summary) || Boolean(teammateCards?.length);
    default:
      return Boolean(title || summary || hasItems || metrics?.length || people?.length || media);
  }
}
