/*
 * Shows whether a message port to the main process works and how long its first answer took. On
 * mount the page posts a request to its own window, waits for a message that brings a port, says
 * hello through it and times the reply.
 */
import { useEffect, useState } from 'react';
import { portRequestSource } from '#runtime/agreed-names.ts';
import './first-page.css';

/** Stands here until the real interface does. It shows whether the main process answers. */
export function FirstPage() {
  const [answer, setAnswer] = useState('Connecting …');

  useEffect(() => {
    let port: MessagePort | undefined;
    const receive = ({ data, ports, source }: MessageEvent) => {
      // The request posted below arrives here too, as it goes to the same window.
      if (source !== window || data?.source !== 'tessel-preload') return;
      port = ports[0];
      if (!port) return;
      const asked = performance.now();
      // Setting `onmessage` also starts the port, which `addEventListener` wouldn't.
      port.onmessage = () => {
        setAnswer(`Connected. The answer took ${(performance.now() - asked).toFixed(1)} ms.`);
      };
      port.postMessage('hello');
    };
    addEventListener('message', receive);
    postMessage({ source: portRequestSource }, '*');
    return () => removeEventListener('message', receive);
  }, []);

  return (
    <main className="first-page">
      <h1>Vesk</h1>
      <p role="status">{answer}</p>
    </main>
  );
}
