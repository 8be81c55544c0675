let isOn = true;

/** Whether anything moves at all. Off where nothing can be animated: states change at once. */
export function isMotionOn(): boolean {
  return isOn;
}

export function setMotionOn(value: boolean): void {
  isOn = value;
}
