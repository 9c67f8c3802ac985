/** A switch as the watch writes it. */
export const onOff = (isOn: boolean) => (isOn ? '01' : '00');
