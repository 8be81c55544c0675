/**
 * Finds a ready skeleton for a kind of text by a keyword in the wish, and signs it where it has a
 * place for the author. The first entry that matches wins, so their order counts: "a plan for the
 * new deadline" gets the letter about the date, not the plan. The other places keep the brackets
 * that fillPlaces looks for, and equal labels there get the same value.
 */
const outlines: readonly { asks: RegExp; text: string }[] = [
  {
    asks: /\binvitation\b/i,
    text: `**Invitation: [meeting]**

Hello [name],

I would like to invite you to [meeting] on [date] at [time], in [place].

What we want to reach: [goal]

On the agenda:

- [First point]
- [Second point]

Please read before: [document]

Best regards,
[author]`,
  },
  {
    asks: /\bdeadline\b/i,
    text: `**A new date for [project]**

Hello [name],

We need more time for [what]. Instead of [old date] it will be ready on [new date].

The reason is [what happened]. To keep the new date, we [what we do].

Thank you for your patience. Please call me if the change causes you trouble.

Best regards,
[author]`,
  },
  {
    asks: /\b(?:proposal|idea)\b/i,
    text: `# [Name of the idea]

## The problem

[Who has it, and what it costs them]

## What we suggest

[The idea in two sentences]

## What it costs

- [Time]
- [Money]

## What we have to decide

[Who decides, and by when]`,
  },
  {
    asks: /\b(?:notes|minutes)\b/i,
    text: `# [Meeting]: notes

## Decided

- [What was decided]

## Next steps

- [Name]: [task]`,
  },
  {
    asks: /\bplan\b/i,
    text: `# [Project]: plan

## Goals

- [What is better when it is done, and how we measure it]

## Milestones

1. [Date]: [result]
2. [Date]: [result]

## Owners

- [Name]: [task]

## Risks

- [Risk]: [what we do about it]`,
  },
];

/** For texts of which nobody but the user knows the contents. What they fill in stands in brackets. */
export function findOutline(wish: string, author: string): string | undefined {
  // Replaces one "[author]" at most, which is enough while no outline has two. Outlines without it
  // come back unchanged, and a wish that matches none gives undefined.
  return outlines.find(({ asks }) => asks.test(wish))?.text.replace('[author]', author);
}
