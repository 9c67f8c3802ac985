/*
 * Translates between the numbered places of the first watch model and the list of face ids that
 * `FaceLink` works with. Answers from the watch, its events and finished deliveries all pass
 * through `facesIn`, so they follow the same rules. The class remembers no faces itself; callers
 * pass in the current ones.
 */
import type { TransferJob } from '../../device/transfer/TransferJob';
import type { ChangeDiaEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { NativeFailure } from '../../platform/native/nativeResults';
import { phone } from '../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { CUSTOM_DIAL_ID } from '../faces/DialItem';
import { type FaceDelivery, type FaceLink, FaceRefusal, type FacesOnWatch } from './FaceLink';
import { handOver } from './handOver';
import { startGallery } from './startGallery';

const BUILT_IN = ['1', '2', '3', '4'];
const PICTURE_PLACE = 5;
const MARKET_PLACE = 6;
const ON_CALL = '1';

/** The first model has four faces of its own, and a place each for the user's picture and for a face of the market. */
export class FacePlaces implements FaceLink {
  constructor(
    private readonly mac: string,
    private readonly pid: string,
  ) {}

  async read(): Promise<FacesOnWatch> {
    const [place, marketId] = JSON.parse(await Iot.devicesManager.getDialChangeData(this.mac));
    return facesIn(place, marketId);
  }

  hear({ battery, status, currentDialId, dialId }: ChangeDiaEvent): FacesOnWatch {
    // The same two values, place and market id, arrive in different fields depending on the
    // platform, whatever the field names suggest.
    return phone.kind === 'ios' ? facesIn(currentDialId, dialId) : facesIn(battery, status);
  }

  async show(id: string): Promise<void> {
    // The watch is told a place, not an id: "3" is sent as it is, while a market id such as "57"
    // becomes "6".
    const place = BUILT_IN.includes(id) ? id : String(MARKET_PLACE);
    try {
      await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.setDialChangeData(this.mac, place));
    } catch (error) {
      const isOnCall = String((error as NativeFailure).code) === ON_CALL;
      throw new FaceRefusal(isOnCall ? 'watch_on_call' : 'device_gallery_error');
    }
  }

  deliver({ id, path, prepare }: FaceDelivery): TransferJob {
    const { mac, pid } = this;
    return {
      mac,
      prepare,
      negotiate: () => Iot.devicesManager.paramsNegotiate(pid, mac),
      // The second request is created only after the first has been answered.
      start: async (ask) => {
        await ask(handOver(mac, path));
        await ask(startGallery(pid, mac, path, id, []));
      },
      reports: 'DialEvent',
    };
  }

  withFace(id: string, { ids }: FacesOnWatch): FacesOnWatch {
    // The market face keeps its place when a picture arrives, so its id has to be carried over or
    // it would vanish from the list.
    const marketId = ids.find((held) => !BUILT_IN.includes(held));
    return id === CUSTOM_DIAL_ID ? facesIn(PICTURE_PLACE, marketId) : facesIn(MARKET_PLACE, id);
  }
}

/**
 * For place 6 and market id "57", the ids are 1 to 4 and 57, with 57 active. A market id that
 * isn't above zero means none, and an unknown place gives an empty active id.
 */
function facesIn(place: unknown, marketId: unknown): FacesOnWatch {
  const marketFace = Number(marketId) > 0 ? [String(Number(marketId))] : [];
  const others: Record<number, string | undefined> = {
    [PICTURE_PLACE]: CUSTOM_DIAL_ID,
    [MARKET_PLACE]: marketFace[0],
  };
  const activeId = BUILT_IN[Number(place) - 1] ?? others[Number(place)] ?? '';
  return { ids: [...BUILT_IN, ...marketFace], activeId, capacity: Number.POSITIVE_INFINITY };
}
