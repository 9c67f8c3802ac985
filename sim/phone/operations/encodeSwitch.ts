/** Returns a switch in the format of the watch. */
export const encodeSwitch = (isOn: boolean) => (isOn ? '01' : '00');
