import { setTimeout as delay } from 'node:timers/promises';
import type { Point } from '../host.ts';
import type { BrowserProcess } from './browser-process.ts';

/** The browser's developer tools for one page, in a window of their own. */
export interface DeveloperToolsWindow {
  readonly isOpen: boolean;
  /** With a point of the page the tools show the element there. */
  open(inspected?: Point): Promise<void>;
  close(): void;
}

/** How long the tools may take to load before we give up on selecting an element. */
const loadingTimeMs = 15_000;

export function createDeveloperTools(
  browser: BrowserProcess,
  targetId: string,
  sessionId: string,
): DeveloperToolsWindow {
  let tools: string | undefined;

  const stopListening = browser.on('Target.targetDestroyed', (target) => {
    if (target.targetId === tools) tools = undefined;
    if (target.targetId === targetId) stopListening();
  });

  /**
   * The protocol can't select an element in the tools. So we do what the user would: switch them to
   * picking, then click on the element.
   */
  async function select({ x, y }: Point, toolsId: string) {
    const params = { targetId: toolsId, flatten: true } as const;
    const { sessionId: toolsSession } = await browser.send('Target.attachToTarget', params);
    const evaluate = async (expression: string) => {
      const answer = { expression, returnByValue: true };
      return (await browser.send('Runtime.evaluate', answer, toolsSession)).result.value;
    };
    const deadline = performance.now() + loadingTimeMs;
    // The tools make their page object after their first panel stands.
    while (!(await evaluate("'UI' in globalThis && 'InspectorFrontendAPI' in globalThis"))) {
      if (tools !== toolsId || performance.now() > deadline) return;
      await delay(50);
    }
    await evaluate('InspectorFrontendAPI.enterInspectElementMode()');
    const button = { x, y, button: 'left', clickCount: 1 } as const;
    await browser.send('Input.dispatchMouseEvent', { type: 'mouseMoved', x, y }, sessionId);
    for (const type of ['mousePressed', 'mouseReleased'] as const) {
      await browser.send('Input.dispatchMouseEvent', { type, ...button }, sessionId);
    }
  }

  return {
    get isOpen() {
      return tools !== undefined;
    },
    async open(inspected) {
      const panelId = inspected ? 'elements' : undefined;
      tools ??= (await browser.send('Target.openDevTools', { targetId, panelId })).targetId;
      if (inspected) await select(inspected, tools);
    },
    close() {
      if (tools === undefined) return;
      browser.send('Target.closeTarget', { targetId: tools }).catch(() => undefined);
      tools = undefined;
    },
  };
}
