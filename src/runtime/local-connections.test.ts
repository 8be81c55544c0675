import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { type AddressInfo, createServer, type Socket } from 'node:net';
import { text } from 'node:stream/consumers';
import { expect, test } from 'vitest';
import { isOwnListener, isOwnPeer } from './local-connections.ts';

const nobody = 65_534;
const hosts = ['127.0.0.1', '::ffff:127.0.0.1'];

/** A program of that user: connects to the port, or listens and prints which port it has. */
function startAs(uid: number, program: string) {
  // It changes its user itself: others may have no way to the folder that Node is in.
  const start = `process.setuid(${uid}); const net = require('node:net'); ${program}; process.stdin.on('end', process.exit).resume();`;
  return spawn(process.execPath, ['--eval', start], { cwd: '/', stdio: 'pipe' });
}

// Only the administrator can run something as somebody else.
const isAdministrator = process.platform === 'linux' && process.getuid?.() === 0;

test.runIf(isAdministrator)('programs of other users are told apart at both ends', async () => {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  expect(await isOwnListener(port)).toBe(true);
  for (const uid of [0, nobody]) {
    for (const host of hosts) {
      const program = startAs(uid, `net.connect(${port}, '${host}')`);
      const [socket]: Socket[] = await once(server, 'connection');
      expect(socket && (await isOwnPeer(socket)), `${uid} by ${host}`).toBe(uid === 0);
      program.stdin.end();
      socket?.destroy();
      await once(program, 'exit');
    }
    for (const host of ['127.0.0.1', '::']) {
      const listen = `const s = net.createServer().listen(0, '${host}', () => console.log(s.address().port))`;
      const program = startAs(uid, listen);
      const [line] = await once(program.stdout, 'data');
      expect(await isOwnListener(Number(line)), `${uid} at ${host}`).toBe(uid === 0);
      program.stdin.end();
      await text(program.stdout);
    }
  }
  server.close();
});

test.runIf(process.platform === 'linux')('who has left already is nobody', async () => {
  const server = createServer({ allowHalfOpen: true }).listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  const connected = once(server, 'connection');
  const program = spawn(
    process.execPath,
    ['--eval', `require('node:net').connect(${port}, '127.0.0.1').on('connect', process.exit)`],
    { stdio: 'ignore' },
  );
  // It may be gone before we hear of its connection.
  const [[socket]] = await Promise.all([connected, once(program, 'exit')]);
  expect(await isOwnPeer(socket)).toBe(false);
  socket.destroy();
  server.close();
});
