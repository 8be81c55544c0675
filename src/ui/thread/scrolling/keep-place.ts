import { Component, type RefObject } from 'react';

export interface KeepPlaceProps {
  scrollerRef: RefObject<HTMLElement | null>;
  firstShown: number;
}

/**
 * Keeps what the user reads where it is while earlier messages come above it. The browser does so too, but
 * not at the very top, nor right after a jump. A class, as only those hear of a change before it happens.
 */
export class KeepPlace extends Component<KeepPlaceProps> {
  /** Pixels from the view to the end. */
  override getSnapshotBeforeUpdate({ firstShown }: KeepPlaceProps): number | null {
    const scroller = this.props.scrollerRef.current;
    if (!scroller || firstShown <= this.props.firstShown) return null;
    return scroller.scrollHeight - scroller.scrollTop;
  }

  override componentDidUpdate(_: KeepPlaceProps, __: unknown, distance: number | null): void {
    const scroller = this.props.scrollerRef.current;
    if (scroller && distance !== null) scroller.scrollTop = scroller.scrollHeight - distance;
  }

  override render() {
    return null;
  }
}
