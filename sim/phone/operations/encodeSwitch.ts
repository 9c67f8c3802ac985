/** A switch as the watch writes it. */
export const encodeSwitch = (isOn: boolean) => (isOn ? '01' : '00');
