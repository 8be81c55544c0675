import {
  defer,
  filter,
  firstValueFrom,
  map,
  merge,
  type Observable,
  retry,
  Subject,
  startWith,
  take,
  throwError,
  timeout,
  timer,
} from 'rxjs';
import { type Connection, Connections } from './connections.ts';
import {
  DuplicateService,
  GraphStateError,
  NoConnectionResponseError,
  ServiceNotFoundError,
  ServiceRemovalError,
} from './error-classes.ts';
import { builder, type Message } from './messages.ts';
import { MeshRouter, type Traffic } from './router.ts';

/** A failed attempt to open a connection is repeated after this time. */
const RETRY_DELAY_MS = 10;

/** The place of one process or thread in the mesh: it offers services and connects to others'. */
export class DiscoveryInstance extends MeshRouter {
  private readonly exposed = new Map<string, Subject<Connection>>();
  private readonly connections = new Connections(this.identity, (message) => this.route(message));
  private readonly responses$ = new Subject<Message<'response'>['payload']>();

  /** Offers a service. Each new connection to it is emitted before any of its frames. */
  expose(service: string): Observable<Connection> {
    if (!this.table.nodes.has(this.identity)) throw new GraphStateError('Self lookup failed');
    if (this.exposed.has(service)) throw new DuplicateService(service);
    const connections$ = new Subject<Connection>();
    this.exposed.set(service, connections$);
    this.addServices(this.identity, [service], this.identity);
    this.broadcast(builder.addService(this.identity, service));
    return connections$;
  }

  /** Withdraws a service. Its open connections stay usable. */
  remove(service: string): void {
    const connections$ = this.exposed.get(service);
    if (!connections$) throw new ServiceRemovalError(service);
    this.exposed.delete(service);
    this.removeService(this.identity, service, this.identity);
    connections$.complete();
  }

  /** The node that new connections to the service go to. */
  sowner(service: string): string | undefined {
    return this.table.owner(service);
  }

  has(service: string): boolean {
    return this.sowner(service) !== undefined;
  }

  availableServices(): Set<string> {
    return new Set([...this.table.nodes.values()].flatMap(({ services }) => services));
  }

  /** Emits once, as soon as some node offers the service. */
  wait(service: string): Observable<void> {
    return this.offers$.pipe(
      startWith(undefined),
      filter(() => this.has(service)),
      take(1),
    );
  }

  /** Opens a connection, if need be after waiting for the service. */
  get(service: string, timeoutMs = 30_000): Promise<Connection> {
    const connection$ = defer(() => this.connect(service)).pipe(
      retry({ delay: () => (this.has(service) ? timer(RETRY_DELAY_MS) : this.wait(service)) }),
      timeout({
        first: timeoutMs,
        with: () => throwError(() => new NoConnectionResponseError(service)),
      }),
    );
    return firstValueFrom(connection$);
  }

  override shutdown(): void {
    super.shutdown();
    for (const connections$ of this.exposed.values()) connections$.complete();
    this.exposed.clear();
  }

  protected override deliver(message: Traffic): void {
    if (message.type === 'relay') this.connections.receive(message);
    else if (message.type === 'response') this.responses$.next(message.payload);
    else this.handleServiceConnectionRequest(message.payload);
  }

  protected override lose(nodes: readonly string[]): void {
    this.connections.lose(nodes);
  }

  private handleServiceConnectionRequest({
    id,
    source,
    service,
  }: Message<'request'>['payload']): void {
    const connections$ = this.exposed.get(service);
    const context = connections$ && this.table.nodes.has(source) ? crypto.randomUUID() : undefined;
    if (context) connections$?.next(this.connections.add(service, source, context, 'service'));
    this.route(builder.serviceConnectionResponse(this.identity, source, id, context));
  }

  /** One attempt. It fails when the owner refuses or leaves. */
  private connect(service: string): Observable<Connection> {
    const owner = this.sowner(service);
    if (!owner) throw new ServiceNotFoundError(service);
    const id = crypto.randomUUID();
    const response$ = this.responses$.pipe(filter((response) => response.id === id));
    const left$ = this.removed$.pipe(
      filter((node) => node === owner),
      map(() => ({ context: undefined })),
    );
    this.route(builder.serviceConnectionRequest(this.identity, owner, id, service));
    return merge(response$, left$).pipe(
      take(1),
      map(({ context }) => {
        if (context) return this.connections.add(service, owner, context, 'consumer');
        this.removeService(owner, service);
        throw new ServiceNotFoundError(service);
      }),
    );
  }
}
