/*
 * Offers the program's copied text to other programs and reads what they have copied. An unseen
 * window stands for this program on the display: writing stores the encoded forms and makes that
 * window the owner, and later requests are answered from the stored map through the listener.
 * Small contents go into the requestor's property at once and longer ones in pieces. Reading first
 * asks the display who owns the clipboard, then takes either the kept text or the owner's answer.
 */
import type { HostClipboard } from '../../../host.ts';
import type { X11Connection, X11Event } from '../../x11/connection.ts';
import { offerInPieces, pieceLength } from './offer-in-pieces.ts';
import { readSelection } from './read-selection.ts';

/**
 * The clipboard of an X11 display has no store: who copied last owns it and hands the contents to
 * each program that pastes.
 */
export async function createClipboard(
  connection: X11Connection,
): Promise<HostClipboard & { close(): void }> {
  const atoms = await connection.atoms(['CLIPBOARD', 'TARGETS', 'ATOM', 'INCR']);
  const owner = connection.allocateId();
  connection.send('CreateWindow', owner, connection.root, 0, 0, 1, 1, 0, 0, 0, 0, {});
  /** What we own, by the form in which programs ask for it. Undefined once another one copied. */
  let contents: ReadonlyMap<number, Buffer> | undefined;
  let text = '';

  function answer({ requestor, target, property, selection, time }: Request) {
    // Old programs name no property and mean the one of the form's name.
    const destination = property || target;
    // The map is keyed by atom number, so the requested target finds its bytes directly. TARGETS
    // isn't in it and is handled first: its answer lists the forms on offer, itself included.
    const content = contents?.get(target);
    let isAnswered = true;
    if (target === atoms.TARGETS) {
      const forms = [atoms.TARGETS, ...(contents?.keys() ?? [])];
      connection.setNumbers(requestor, destination, atoms.ATOM, forms);
    } else if (!content) {
      isAnswered = false;
    } else if (content.length <= pieceLength) {
      connection.setBytes(requestor, destination, target, content);
    } else {
      offerInPieces(connection, {
        requestor,
        property: destination,
        type: target,
        content,
        announcement: atoms.INCR,
      });
    }
    // The requestor waits for this event in either case. Property 0 tells it that the form isn't
    // available.
    connection.send('SendEvent', requestor, 0, 0, {
      name: 'SelectionNotify',
      time,
      requestor,
      selection,
      target,
      property: isAnswered ? destination : 0,
    });
  }

  const stopListening = connection.listen(owner, 0, (event) => {
    if (event.name === 'SelectionClear') contents = undefined;
    if (event.name === 'SelectionRequest') answer(requestFrom(event));
  });

  return {
    async write(content) {
      const plain = Buffer.from(content.text);
      const forms: Record<string, Buffer> = {
        UTF8_STRING: plain,
        'text/plain;charset=utf-8': plain,
        'text/plain': plain,
        ...(content.html === undefined ? {} : { 'text/html': Buffer.from(content.html) }),
      };
      const names = await connection.atoms(Object.keys(forms));
      contents = new Map(Object.entries(forms).map(([name, data]) => [names[name] ?? 0, data]));
      text = content.text;
      connection.send('SetSelectionOwner', owner, atoms.CLIPBOARD, 0);
      // Setting an owner brings no reply, so asking for the owner shows whether it took effect.
      // The contents are stored before this wait, because requests can come in during it.
      if ((await connection.call('GetSelectionOwner', atoms.CLIPBOARD)) !== owner) {
        throw new Error('Another program holds the clipboard');
      }
    },
    async readText() {
      // Our own text needs no transfer through the display. After another program has copied, the
      // old text is still kept here, but the owner's number differs and it isn't returned.
      const isOurs = (await connection.call('GetSelectionOwner', atoms.CLIPBOARD)) === owner;
      return isOurs ? text : await readSelection(connection, atoms.CLIPBOARD);
    },
    close() {
      stopListening();
      connection.send('DestroyWindow', owner);
    },
  };
}

interface Request {
  requestor: number;
  target: number;
  property: number;
  selection: number;
  time: number;
}

function requestFrom(event: X11Event): Request {
  const { requestor, target, property, selection, time } = event;
  return {
    requestor: Number(requestor),
    target: Number(target),
    property: Number(property),
    selection: Number(selection),
    time: Number(time),
  };
}
