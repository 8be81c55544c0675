/** All begin alike, so that what there is of one stack is asked for again together. */
export const stackDetailKeys = {
  all: ['stackDetail'],
  byShareId: (shareId: string) => ['stackDetail', shareId],
  members: (shareId: string) => ['stackDetail', shareId, 'members'],
  chats: (shareId: string) => ['stackDetail', shareId, 'chats'],
  memberPages: (shareId: string) => ['stackDetail', shareId, 'memberPages'],
  completeRefresh: (shareId: string, revision: number) => [
    ...['stackDetail', shareId, 'completeRefresh'],
    revision,
  ],
} as const;
