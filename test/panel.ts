import { defineInterface, toPlain } from 'dbus-native';
import type { Bus } from '#host/linux/desktop/message-bus.ts';

/** The part of a desktop's panel that the icons of applications register with. */
export async function openPanel(bus: Bus) {
  const registered: string[] = [];
  const watcher = defineInterface({
    name: 'org.kde.StatusNotifierWatcher',
    properties: { IsStatusNotifierHostRegistered: { type: 'b', access: 'read', value: true } },
    methods: {
      RegisterStatusNotifierItem: {
        in: { service: 's' },
        handler: ({ service }: { service: string }) => {
          registered.push(service);
          return null;
        },
      },
    },
  });
  await bus.native.export('/StatusNotifierWatcher', watcher);
  await bus.native.ownName('org.kde.StatusNotifierWatcher');
  /** Calls an object of the first icon that has come. */
  const icon = async (
    path: string,
    type: string,
    member: string,
    signature = '',
    ...body: unknown[]
  ) => {
    const [service = ''] = registered;
    return toPlain(await bus.call({ service, path, interface: type, member, signature, body }));
  };
  return { bus, registered, icon };
}
