/*
 * Shows a card in its different states, then cards built from several parts. Plan is a small card
 * that passes its properties on, so the first example varies just those. The second sets an
 * overlay link beside actions, and a visible scrim over three pictures.
 */
import { samplePhoto } from '../avatar/avatar.examples.tsx';
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { LabelLayout } from '../label-layout/label-layout.tsx';
import { Text } from '../text/text.tsx';
import { Card, type CardProps } from './card.tsx';

const columns = { display: 'grid', gridTemplateColumns: 'repeat(3, 200px)', gap: 16 };
/**
 * The same element can stand in several places, since React makes a new image for each. The empty
 * alt marks it as decoration.
 */
const picture = <img src={samplePhoto} alt="" />;

/**
 * In the second example the button on the scrim stands in a box with a relative position, which
 * lifts it over the absolutely placed scrim.
 */
export const examples: Examples = {
  // The last two hold hover and focus for good, so both can be seen at once without a pointer.
  States: () => (
    <div style={columns}>
      <Plan />
      <Plan isSelected />
      <Plan isDisabled />
      <Plan focusBehavior="focus-visible" aria-label="Takes the focus" role="group" />
      <Plan _pseudoClass="hover" />
      <Plan _pseudoClass="focus" />
    </div>
  ),
  'Link, media and actions': () => (
    <div style={columns}>
      <Card isLink borderRadius="Large">
        <Card.Media maxHeight={100}>{picture}</Card.Media>
        <Card.Content>
          <Card.Link isOverlay href="#card">
            <Text isBold>Plans for the spring</Text>
          </Card.Link>
        </Card.Content>
        <Card.Actions>
          <Button size="small" variant="opacity">
            Share
          </Button>
        </Card.Actions>
      </Card>
      <Card borderRadius="Large">
        <Card.Media
          style={{ height: 120 }}
          withOverlay={
            <Card.Scrim isVisible>
              <div style={{ position: 'relative', padding: 12 }}>
                <Button size="small" variant="filled">
                  Open
                </Button>
              </div>
            </Card.Scrim>
          }
        >
          {picture}
          <img src={samplePhoto} alt="" />
          <img src={samplePhoto} alt="" />
        </Card.Media>
      </Card>
    </div>
  ),
};

/**
 * The properties are spread last, so an example can replace the radius too.
 */
function Plan(props: CardProps) {
  return (
    <Card borderRadius="Medium" {...props}>
      <Card.Content>
        <LabelLayout withLabel="Plan" withSubText="12 items" />
      </Card.Content>
    </Card>
  );
}
