/*
 * Shows the snackbar in two ways: called for from a click through `showSnackbar`, and composed by
 * hand from its pieces. The first draws into one host on `document.body`, so a notice from one
 * button replaces that of the other. The second stands in the column like other content, with
 * `open` fixed and no time to close after.
 */
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { CircleCheck } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Cluster } from '../layout/cluster.tsx';
import { Column } from '../layout/column.tsx';
import { showSnackbar } from './show-snackbar.tsx';
import { Snackbar } from './snackbar.tsx';

export const examples: Examples = {
  // `Undo` shows the next notice before the old one closes. Each has its own number, so closing
  // the first leaves the second open. The pending one has a time of 0 and stays until it is closed
  // or replaced.
  showSnackbar: () => (
    <Cluster gap="8">
      <Button
        variant="opacity"
        onClick={() =>
          showSnackbar({
            title: 'Stack archived',
            accessory: <UIIcon src={CircleCheck} />,
            buttons: [{ label: 'Undo', onClick: () => showSnackbar({ title: 'It is back' }) }],
          })
        }
      >
        With an action
      </Button>
      <Button
        variant="opacity"
        onClick={() => showSnackbar({ title: 'Adding 12 links', showSpinner: true, timeoutMs: 0 })}
      >
        Pending
      </Button>
    </Cluster>
  ),
  Snackbar: () => (
    <Column gap="12">
      <Snackbar open timeout={0} preferComposition>
        <Snackbar.Accessory>
          <UIIcon src={CircleCheck} />
        </Snackbar.Accessory>
        <Snackbar.Content>
          <Snackbar.Message>Link copied to clipboard</Snackbar.Message>
          <Snackbar.Actions>
            <Button variant="transparent" size="small">
              Open
            </Button>
          </Snackbar.Actions>
        </Snackbar.Content>
      </Snackbar>
      <Snackbar open timeout={0}>
        <Snackbar.Tone tone="alert" />
        <Snackbar.Content>
          <Snackbar.Message>Couldn’t add the link. Try again in a moment.</Snackbar.Message>
        </Snackbar.Content>
      </Snackbar>
    </Column>
  ),
};
