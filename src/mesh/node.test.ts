/*
 * Runs real DiscoveryInstance nodes over in-memory port pairs and checks what they learn, forward
 * and refuse. In most tests attachPeer plays a neighbour: it introduces itself, sends hand-made
 * messages and collects what the node sends back. Delivery runs in microtasks, so a test sends,
 * awaits settled, and only then looks at the node or at the received messages. The tests of old
 * news link several nodes to each other instead and count the messages that pass between them.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { NoConnectionResponseError } from './error-classes.ts';
import { builder, type DiscoveryMessage, INVALID_MESSAGE_LOG } from './messages.ts';
import { DiscoveryInstance } from './node.ts';
import { createPortPair } from './port-pair.ts';
import type { ServiceFilter } from './router.ts';

afterEach(() => {
  // One test stops the clock. Without this, settled, which needs a real setTimeout, would hang in
  // the tests after it.
  vi.useRealTimers();
});

describe('the picture of the mesh', () => {
  it('reaches nodes that lie behind others, in the order in which they were learned', async () => {
    const node = new DiscoveryInstance('node');
    const listener = attachPeer(node, 'listener');
    const hub = attachPeer(node, 'hub');
    await settled();
    // Drops what the introductions caused, so that the comparison below sees only the effect of
    // the next message.
    listener.received.length = 0;

    hub.send(
      builder.identity('hub', {
        hub: { distance: 0, services: [] },
        a: { distance: 1, services: ['search'] },
        b: { distance: 1, services: [] },
      }),
    );
    await settled();
    // Hub counts a and b as one hop from itself, so node passes them on at 1 + 1 = 2. The addNode
    // messages carry no services; these come with the identity that follows. That identity leaves
    // out listener, the node it is sent to.
    expect(listener.received).toEqual([
      builder.addNode('a', 2),
      builder.addNode('b', 2),
      builder.identity('node', {
        node: { distance: 0, services: [] },
        hub: { distance: 1, services: [] },
        a: { distance: 2, services: ['search'] },
        b: { distance: 2, services: [] },
      }),
    ]);
  });

  it('takes a shorter way, not another one of the same length', async () => {
    const node = new DiscoveryInstance('node');
    const [first, second] = [attachPeer(node, 'first'), attachPeer(node, 'second')];
    const relay = builder.relay('first', 'far', 'context', 'consumer', 'hello');
    // Sends a relay for far and tells which neighbours were handed it. Since splice empties the
    // lists, each call sees only its own relay. It can come back to first, its sender, when the
    // way to far leads there.
    const takers = async () => {
      first.send(relay);
      await settled();
      return [first, second].filter(({ received }) => received.splice(0).some(isRelay));
    };
    first.send(builder.addNode('far', 2));
    second.send(builder.addNode('far', 2));
    expect(await takers()).toEqual([first]);
    // Both ways had the same length until now, and the one learned first was kept. At 1 instead of
    // 2 the way through second is shorter and replaces it.
    second.send(builder.addNode('far', 1));
    expect(await takers()).toEqual([second]);
  });

  it('names the node that was learned last as the owner of a service, before itself', async () => {
    const node = new DiscoveryInstance('node');
    const [early, late] = [attachPeer(node, 'early'), attachPeer(node, 'late')];
    node.expose('search');
    // Late announces the service before early does, the reverse of the order in which the two were
    // linked. The result thus shows that the order of the nodes counts, not that of the
    // announcements.
    late.send(builder.addService('late', 'search'));
    early.send(builder.addService('early', 'search'));
    await settled();
    expect(node.sowner('search')).toBe('late');
    late.port.close();
    await settled();
    expect(node.sowner('search')).toBe('early');
    early.send(builder.removeService('early', 'search'));
    await settled();
    expect(node.sowner('search')).toBe('node');
  });

  it('admits only the services that the filter of a link names', async () => {
    const node = new DiscoveryInstance('node');
    const peer = attachPeer(node, 'peer', ['tabs']);
    // A service can arrive by addService or within an identity, and the filter has to hold on both
    // ways. Here settings takes the first and vesk-auth the second.
    for (const service of ['tabs', 'settings']) peer.send(builder.addService('peer', service));
    peer.send(builder.identity('peer', { peer: { distance: 0, services: ['vesk-auth'] } }));
    await settled();
    expect([...node.availableServices()]).toEqual(['tabs']);
  });

  it('forgets all that was behind a neighbour when its port closes', async () => {
    const [a, b, c] = [
      new DiscoveryInstance('a'),
      new DiscoveryInstance('b'),
      new DiscoveryInstance('c'),
    ];
    // Links two nodes and returns the end that the first one listens on. Closing it ends both
    // ends.
    const link = (one: DiscoveryInstance, other: DiscoveryInstance) => {
      const [port, far] = createPortPair();
      one.listen(port);
      other.listen(far);
      return port;
    };
    const port = link(a, b);
    link(b, c);
    attachPeer(c, 'd').send(builder.addService('d', 'search'));
    await settled();
    expect(a.sowner('search')).toBe('d');

    const removed = vi.fn();
    a.onNodeRemoved(removed);
    port.close();
    await settled();
    // Node a has a link only to b, yet loses c and d with it, as they were reached through b. The
    // argument lists of the calls are joined here, so the ids must come in just this order.
    expect(removed.mock.calls.flat()).toEqual(['b', 'c', 'd']);
    expect(a.has('search')).toBe(false);
  });
});

describe('a peer that lies or errs', () => {
  const others = { other: { distance: 0, services: [] } };

  // Each row is one bad message from the neighbour called peer: broken in form, with an impossible
  // distance, or introducing itself under an id that is already taken. The link must outlive all
  // of them.
  it.each([
    ['no message', 'hello'],
    ['an unknown type', { type: 'Relay', payload: {} }],
    ['an inherited name as type', { type: 'toString', payload: {} }],
    ['no payload', { type: 'relay', payload: null }],
    ['an empty payload', { type: 'relay', payload: [] }],
    ['services that are no list', { type: 'identity', payload: { id: 'peer', nodes: { a: {} } } }],
    ['a distance nearer than near', builder.addNode('other', -5)],
    ['the id of another neighbour', builder.identity('other', others)],
    ['the id of the node itself', builder.identity('node', others)],
  ])('is not heard with %s, and heard again afterwards', async (_name, message) => {
    const node = new DiscoveryInstance('node');
    const logged = vi.fn();
    node.setInvalidMessageLogger(logged);
    const other = attachPeer(node, 'other');
    const peer = attachPeer(node, 'peer');
    await settled();

    peer.send(message);
    peer.send(builder.addService('peer', 'search'));
    peer.send(builder.relay('peer', 'other', 'context', 'consumer', 'for the other'));
    await settled();
    // One call with one argument: the bad message is logged once, without its content, and the two
    // good ones after it aren't logged at all.
    expect(logged.mock.calls).toEqual([[INVALID_MESSAGE_LOG]]);
    expect(node.sowner('search')).toBe('peer');
    expect(other.received.filter(isRelay)).toHaveLength(1);
  });

  it('stops nobody with something that the next port cannot carry', async () => {
    const node = new DiscoveryInstance('node');
    const [peer, other] = [attachPeer(node, 'peer'), attachPeer(node, 'other')];
    // The introductions must be through before the port is made to fail, or one of them would use
    // up the single failure.
    await settled();
    // The near end is the one that node posts to. Only the first post throws, so odd is lost on
    // the way and plain must still arrive.
    vi.spyOn(other.near, 'postMessage').mockImplementationOnce(() => {
      throw new DOMException('Could not be cloned', 'DataCloneError');
    });
    for (const frame of ['odd', 'plain']) {
      peer.send(builder.relay('peer', 'other', 'context', 'consumer', frame));
    }
    await settled();
    expect(other.received.filter(isRelay).map(({ payload }) => payload)).toMatchObject([
      { payload: 'plain' },
    ]);
  });

  it('counts for nothing before it has introduced itself', async () => {
    const node = new DiscoveryInstance('node');
    // Uses bare ports because attachPeer would introduce the peer at once.
    const [near, far] = createPortPair();
    node.listen(near);
    // Sent before the introduction, so it must be dropped. Otherwise ghost would be known by the
    // time its service is announced below, and search would be found.
    far.postMessage(builder.addNode('ghost', 0));
    far.postMessage(builder.identity('peer', { peer: { distance: 0, services: [] } }));
    far.postMessage(builder.addService('ghost', 'search'));
    await settled();
    expect(node.has('search')).toBe(false);
  });

  it('cannot send others away, nor speak for their services', async () => {
    const node = new DiscoveryInstance('node');
    const [peer, other] = [attachPeer(node, 'peer'), attachPeer(node, 'other')];
    node.expose('settings');
    other.send(builder.addService('other', 'search'));
    await settled();
    // Tries it with the id of the node itself and with that of another neighbour. Both are linked
    // without the help of peer, so its word about them must change nothing.
    for (const id of ['node', 'other']) {
      peer.send(builder.removeNode(id));
      peer.send(builder.removeService(id, 'search'));
      peer.send(builder.removeService(id, 'settings'));
      peer.send(builder.addService(id, 'vesk-auth'));
    }
    await settled();
    expect([node.sowner('settings'), node.sowner('search')]).toEqual(['node', 'other']);
    expect(node.has('vesk-auth')).toBe(false);
  });
});

describe('old news', () => {
  const [hub, a, b, c] = ['hub', 'a', 'b', 'c'] as const;

  it('leaves nothing in a star of those who went', async () => {
    const { nodes } = await stir(
      [
        [hub, a],
        [hub, b],
        [hub, c],
      ],
      [a],
    );
    // Hub has withdrawn its service and the visitors are no longer among these nodes, so any
    // service still listed would be a leftover of old news.
    for (const node of nodes) expect([...node.availableServices()]).toEqual([]);
  });

  it.each([
    {
      circle: [
        [hub, a],
        [a, b],
        [b, hub],
      ],
      doors: [a],
    },
    {
      circle: [
        [hub, a],
        [a, b],
        [b, hub],
      ],
      doors: [a, b],
    },
    {
      circle: [
        [hub, a],
        [a, b],
        [b, c],
        [c, hub],
      ],
      doors: [a, c],
    },
  ])('dies out in the circle $circle, entered by $doors', async ({ circle, doors }) => {
    // Posts beyond the limit are counted but not sent, so news that keeps circling ends with a
    // count above the limit and fails here.
    expect((await stir(circle, doors)).messages).toBeLessThan(MANY_MESSAGES);
  });

  /** News that never ends would keep a test from ever going on, so it is cut off here. */
  const MANY_MESSAGES = 20_000;

  /** Lets nodes and services come and go while the news of the last change is still under way. */
  async function stir(links: readonly (readonly string[])[], doors: readonly string[]) {
    const nodes = new Map<string, DiscoveryInstance>();
    let messages = 0;
    const connect = (ids: readonly string[], delay: number) => {
      const ports = createPortPair();
      for (const [index, port] of ports.entries()) {
        const post = port.postMessage.bind(port);
        // Replaced before the node listens, so that its first messages are counted and delayed
        // too. The delay is the same for all messages of a link, which keeps them in order.
        port.postMessage = async (message) => {
          if (++messages > MANY_MESSAGES) return;
          await steps(delay);
          post(message);
        };
        const id = ids[index] ?? '';
        // Links that name the same id share one node. A visitor with two doors is therefore one
        // node with two links, which closes a further circle.
        const node = nodes.get(id) ?? new DiscoveryInstance(id);
        nodes.set(id, node);
        node.listen(port);
      }
      return ports[0];
    };
    // The links are 0, 5, 10 and so on microtasks slow, so the same news arrives at different
    // times by different ways.
    for (const [index, link] of links.entries()) connect(link, index * 5);
    await settled();

    // The pause grows from 0 to 29 microtasks, so that the next change meets the earlier news at
    // another stage of its journey each time.
    for (let pause = 0; pause < 30; pause++) {
      const visitor = `visitor ${pause}`;
      const ports = doors.map((door) => connect([door, visitor], 0));
      const changing = [nodes.get(hub), nodes.get(visitor)];
      for (const node of changing) node?.expose('search');
      await steps(pause);
      for (const node of changing) node?.remove('search');
      // The visitor offers its service once more and leaves without withdrawing it, so the others
      // have to drop it because the node is gone.
      nodes.get(visitor)?.expose('search');
      await steps(pause);
      for (const port of ports) port.close();
      nodes.delete(visitor);
    }
    await settled();
    return { messages, nodes: nodes.values() };
  }
});

describe('opening a connection', () => {
  it('tries again after a refusal, and heeds only the answer to its last request', async () => {
    const node = new DiscoveryInstance('node');
    const peer = attachPeer(node, 'peer');
    peer.send(builder.addService('peer', 'search'));
    const connection = node.get('search');
    const first = await peer.request(1);
    // A response without a context is a refusal. The node then strikes the service off the peer's
    // list, and get waits until it is offered again.
    peer.send(builder.serviceConnectionResponse('peer', 'node', first.id));
    await settled();
    expect(node.has('search')).toBe(false);

    peer.send(builder.addService('peer', 'search'));
    const second = await peer.request(2);
    // Carries the id of the first attempt, which is over. If it were heeded, the relay below would
    // go out with the context late.
    peer.send(builder.serviceConnectionResponse('peer', 'node', first.id, 'late'));
    peer.send(builder.serviceConnectionResponse('peer', 'node', second.id, 'context'));
    (await connection).send('hello');
    await settled();
    expect(peer.received.at(-1)).toEqual(
      builder.relay('node', 'peer', 'context', 'consumer', 'hello'),
    );
  });

  it('turns to the next owner when the first leaves without an answer', async () => {
    const node = new DiscoveryInstance('node');
    const [silent, other] = [attachPeer(node, 'silent'), attachPeer(node, 'other')];
    silent.send(builder.addService('silent', 'search'));
    const connection = node.get('search');
    await silent.request(1);
    other.send(builder.addService('other', 'search'));
    // The request is bound to silent, even though other now offers the service too. Only the loss
    // of silent ends this attempt and lets the next one ask other.
    silent.port.close();
    const { id } = await other.request(1);
    other.send(builder.serviceConnectionResponse('other', 'node', id, 'context'));
    expect((await connection).peer).toBe('other');
  });

  it('gives up after its time limit', async () => {
    vi.useFakeTimers();
    const settledAt = vi.fn();
    const start = Date.now();
    // A node without neighbours never learns of the service, so get stays waiting until its
    // default limit of 30 seconds. The faked clock also drives Date.now, hence the exact
    // difference.
    new DiscoveryInstance().get('search').catch((error) => settledAt(Date.now() - start, error));
    await vi.advanceTimersByTimeAsync(60_000);
    expect(settledAt).toHaveBeenCalledExactlyOnceWith(
      30_000,
      new NoConnectionResponseError('search'),
    );
  });

  it('is refused on the way when the destination is gone', async () => {
    const peer = attachPeer(new DiscoveryInstance('node'), 'peer');
    peer.send(builder.serviceConnectionRequest('peer', 'gone', 'id', 'search'));
    await settled();
    // Node answers in the name of gone and without a context, so whoever asked sees a refusal at
    // once instead of waiting for its time limit.
    expect(peer.received.at(-1)).toEqual(builder.serviceConnectionResponse('gone', 'peer', 'id'));
  });
});

/** A node under test sees a neighbour; the test sees and sends its messages. */
function attachPeer(node: DiscoveryInstance, id: string, filter?: ServiceFilter) {
  const [near, port] = createPortPair();
  const received: DiscoveryMessage[] = [];
  port.addEventListener('message', (event) => {
    if (event instanceof MessageEvent) received.push(event.data);
  });
  port.start();
  node.listen(near, filter);
  const send = (message: unknown) => port.postMessage(message);
  // Has to come first, as the node heeds nothing from a neighbour that hasn't introduced itself.
  send(builder.identity(id, { [id]: { distance: 0, services: [] } }));
  /** The payload of the nth request for a connection. */
  const request = (count: number) =>
    vi.waitFor(() => {
      const requests = received.filter((message) => message.type === 'request');
      const latest = requests[count - 1];
      // Throwing makes waitFor try again. The count starts at 1 and covers all requests in the
      // received list, so emptying that list would shift it.
      if (!latest) throw new Error('No such request yet');
      return latest.payload;
    }, 20_000);
  return { near, port, received, send, request };
}

const isRelay = ({ type }: DiscoveryMessage) => type === 'relay';

async function steps(count: number): Promise<void> {
  for (let step = 0; step < count; step++) await Promise.resolve();
}

/** Ports within a thread deliver in microtasks, so everything has arrived by the next task. */
function settled(): Promise<void> {
  // This doesn't outlast longer timers such as the pause before a retry, which is why request
  // polls instead.
  return new Promise((resolve) => setTimeout(resolve));
}
