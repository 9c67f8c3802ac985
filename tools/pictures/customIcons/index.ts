import { athletics } from './athletics';
import { dancesAndFights } from './dancesAndFights';
import { exercises } from './exercises';
import { machines } from './machines';
import { playAndOutdoors } from './playAndOutdoors';

/** Icons that are missing in the icon packages, on the same grid of 24 × 24 units. */
export const customIcons: Record<string, string> = {
  ...machines,
  ...exercises,
  ...athletics,
  ...dancesAndFights,
  ...playAndOutdoors,

  imo: '<path fill-rule="evenodd" d="M4 3h16a2 2 0 0 1 2 2v11a2 2 0 0 1-2 2h-6l-5 4v-4H4a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2Zm3 5.8a1.7 1.7 0 1 0 0 3.4 1.7 1.7 0 0 0 0-3.4Zm5 0a1.7 1.7 0 1 0 0 3.4 1.7 1.7 0 0 0 0-3.4Zm5 0a1.7 1.7 0 1 0 0 3.4 1.7 1.7 0 0 0 0-3.4Z"/>',
  whatsappBusiness:
    '<path fill-rule="evenodd" d="M12 1.5a10.5 10.5 0 0 0-9.1 15.7L1.5 22.5l5.5-1.4A10.5 10.5 0 1 0 12 1.5ZM8.5 6.8h4.1c1.9 0 3.1 1 3.1 2.6 0 1-.5 1.8-1.4 2.2 1.2.3 1.9 1.2 1.9 2.4 0 1.9-1.4 3-3.5 3H8.5V6.8Zm2 1.7v2.4h1.7c.9 0 1.4-.5 1.4-1.2 0-.8-.5-1.2-1.4-1.2h-1.7Zm0 4v2.8h1.9c1.1 0 1.7-.5 1.7-1.4 0-.9-.6-1.4-1.7-1.4h-1.9Z"/>',
};
