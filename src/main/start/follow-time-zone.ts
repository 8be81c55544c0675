const lookMs = 60_000;

/**
 * Node asks the desktop for the time zone once. Whoever travels while the application runs would see their next
 * meetings by the clocks at home, and the cloud would take them to be there. Deleting the variable has Node ask
 * again, also where there is none. Other threads keep the former zone.
 */
export function followTimeZone(): void {
  // Somebody wants another zone than that of the desktop.
  if (process.env.TZ !== undefined) return;
  const look = () => {
    delete process.env.TZ;
  };
  setInterval(look, lookMs).unref();
}
