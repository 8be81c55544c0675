import { checkArgument } from '../cloud-error.ts';
import type { PageHandler } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import type { ChannelId, ChannelState } from './channels.ts';

/** Below the two minutes after which clients give up. */
const longestWaitMs = 55_000;

interface Answer {
  channel_states?: ChannelState[];
  /** The caller has to ask for these anew, where it got them. */
  invalid_channels?: ChannelId[];
}

/**
 * Long poll: answers as soon as one of the caller's channels is at another revision than the caller
 * knows, or with nothing when that takes long.
 */
export const subscribe: PageHandler = async (request, context) => {
  const body: unknown = await request.json().catch(() => undefined);
  const known = readChannelStates(body);
  const answer = await firstNews(known, context);
  return Response.json(answer);
};

function firstNews(known: readonly ChannelState[], context: RequestContext): Promise<Answer> {
  const { channels, signal } = context;
  return new Promise((resolve) => {
    const look = () => {
      const news = newsOf(known, context);
      if (news) finish(news);
    };
    const finish = (answer: Answer) => {
      clearTimeout(timer);
      unfollow();
      signal.removeEventListener('abort', giveUp);
      resolve(answer);
    };
    const giveUp = () => finish({});
    const timer = setTimeout(giveUp, longestWaitMs);
    const unfollow = channels.follow(look);
    signal.addEventListener('abort', giveUp);
    if (signal.aborted) giveUp();
    else look();
  });
}

function newsOf(known: readonly ChannelState[], { channels }: RequestContext): Answer | undefined {
  const invalid: ChannelId[] = [];
  const changed: ChannelState[] = [];
  for (const state of known) {
    const current = channels.state(state.channel_id);
    const ahead = BigInt(current.revision) - BigInt(state.revision);
    // Ahead of us: the caller knew another cloud, and would wait forever for this one to catch up.
    if (!channels.accepts(state) || ahead < 0n) invalid.push(state.channel_id);
    else if (ahead > 0n) changed.push(current);
  }
  if (invalid.length === 0 && changed.length === 0) return;
  return {
    ...(changed.length > 0 && { channel_states: changed }),
    ...(invalid.length > 0 && { invalid_channels: invalid }),
  };
}

function readChannelStates(body: unknown): ChannelState[] {
  const { channel_states: states } = (body ?? {}) as {
    channel_states?: (Partial<ChannelState> | null)[];
  };
  checkArgument(Array.isArray(states), 'channel_states must be a list');
  return states.map((state) => {
    const { channel_id, revision, token } = state ?? {};
    checkArgument(
      typeof channel_id?.app_id === 'string' &&
        typeof channel_id.unique_id === 'string' &&
        typeof token === 'string' &&
        typeof revision === 'string' &&
        /^\d+$/.test(revision),
      'A channel needs channel_id, revision and token',
    );
    return { channel_id, revision, token };
  });
}
