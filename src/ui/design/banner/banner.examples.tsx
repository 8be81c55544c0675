/*
 * Shows both kinds of banner in the gallery: `Banner` in each type and once in its rich variant,
 * and `SystemBanner` in each tone. The texts come from one table keyed by type, so a type added to
 * the lists needs a message there too.
 */
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Column } from '../layout/column.tsx';
import { Text } from '../text/text.tsx';
import { Banner } from './banner.tsx';
import { SystemBanner } from './system-banner.tsx';

const messages = {
  neutral: 'This stack is read-only.',
  attention: 'New answers come in as your apps are read.',
  success: 'All of your apps are connected.',
  warning: 'Your calendar was last read yesterday.',
  alert: 'Your mail can’t be read until you sign in again.',
} as const;
const types = ['neutral', 'attention', 'success', 'warning', 'alert'] as const;

export const examples: Examples = {
  // Only the success banner gets a close button, since an undefined label leaves it out. Only the
  // alert has actions.
  Banner: () => (
    <Column gap="8">
      {types.map((type) => (
        <Banner key={type} type={type} withCloseButton={type === 'success' ? 'Close' : undefined}>
          <Banner.Message>{messages[type]}</Banner.Message>
          {type === 'alert' && (
            <Banner.Actions>
              <Button variant="outline" size="small">
                Sign in
              </Button>
            </Banner.Actions>
          )}
        </Banner>
      ))}
    </Column>
  ),
  'Rich banner': () => (
    <Banner type="attention" variant="rich" withCloseButton="Close">
      <Banner.Message>
        Connect your calendar, and Vesk gets you ready for each meeting.
      </Banner.Message>
      <Banner.Actions>
        <Button variant="primary" size="small">
          Connect
        </Button>
      </Banner.Actions>
    </Banner>
  ),
  // Neutral is missing because `SystemBanner` has no such tone. Every banner is handed a close
  // button, but the alert drops it. The title and actions are false for the other tones, which
  // counts as not given.
  SystemBanner: () => (
    <Column gap="8">
      {(['attention', 'success', 'warning', 'alert'] as const).map((tone) => (
        <SystemBanner
          key={tone}
          tone={tone}
          withTitle={tone === 'alert' && 'No connection'}
          withActions={
            tone === 'attention' && (
              <Button variant="outline" size="small">
                Restart
              </Button>
            )
          }
          withCloseButton={<SystemBanner.CloseButton aria-label="Close" />}
        >
          <Text size="small">{messages[tone]}</Text>
        </SystemBanner>
      ))}
    </Column>
  ),
};
