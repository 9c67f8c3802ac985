export { Iot as default } from './Iot';
