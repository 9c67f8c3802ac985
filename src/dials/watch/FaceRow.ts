/*
 * Manages the faces of the second watch model as one ordered list. Queries, reordering, deletion
 * and delivery all go through `command`, which sends a numeric code with optional JSON. `order`
 * and `delete` turn the answer into a yes or no, while `deliver` only describes a job that its
 * receiver runs. The class stores no list, so callers pass in the current one and keep the
 * returned one.
 */
import type { TransferJob } from '../../device/transfer/TransferJob';
import type { ChangeDiaEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { DialIdInfo } from '../../platform/native/watchFiles';
import { withTimeout } from '../../platform/withTimeout';
import { isSameFace } from '../faces/DialItem';
import { DailTypeEnum } from './DailTypeEnum';
import { type FaceDelivery, type FaceLink, FaceRefusal, type FacesOnWatch } from './FaceLink';
import { handOver } from './handOver';

const ACCEPTED = 1;
/** In the place of a face that there is none of. */
const NONE = '0';
const LONGEST_ANSWER_MS = 30_000;

/** The second model holds faces in a row, in an order of the user's own. */
export class FaceRow implements FaceLink {
  constructor(
    private readonly mac: string,
    private readonly pid: string,
  ) {}

  async read(): Promise<FacesOnWatch> {
    const answer = (await this.command(DailTypeEnum.COMMAND_DIAL_QUERY)) as DialIdInfo;
    // Ids become strings, and repeated ones are dropped at their later positions.
    const ids = [...new Set(answer.ids.map(String))];
    return { ids, activeId: ids[answer.selectDial] ?? '', capacity: answer.supportMaxDialsNum };
  }

  /** Each id in the text is followed by a comma. */
  hear({ result, value = '' }: ChangeDiaEvent, { capacity }: FacesOnWatch): FacesOnWatch {
    // The last comma leaves an empty piece that has to go: "12,34," gives 12 and 34, and an empty
    // text gives no ids. With `result` 1, face 34 is active.
    const ids = value.split(',').slice(0, -1);
    return { ids, activeId: ids[Number(result)] ?? '', capacity };
  }

  async show(id: string, { ids, capacity }: FacesOnWatch): Promise<void> {
    // Selecting a face means sending the whole list again, unchanged except for the selected
    // position.
    const isTaken = await this.order({ ids, activeId: id, capacity });
    if (!isTaken) throw new FaceRefusal('dia_failed');
  }

  /** False when the watch refused; fails when it did not answer. */
  async order({ ids, activeId, capacity }: FacesOnWatch): Promise<boolean> {
    // The watch gets the active face as a position. If the face isn't in the list, the search
    // gives -1, which is raised to 0, the first face.
    const order: DialIdInfo = {
      totalDial: ids.length,
      selectDial: Math.max(
        0,
        ids.findIndex((id) => isSameFace(id, activeId)),
      ),
      supportMaxDialsNum: capacity,
      ids,
    };
    return isAccepted(this.command(DailTypeEnum.COMMAND_DIAL_ORDER, order));
  }

  /** The watch decides by itself, whatever it has answered to the negotiation. */
  delete(id: string): Promise<boolean> {
    const wish = { oldDialId: id, newDialId: NONE };
    const negotiation = Iot.devicesManager.paramsNegotiate('', this.mac);
    // The time limit covers the negotiation and the command together. If the negotiation fails,
    // the command isn't sent and the deletion fails too.
    return isAccepted(negotiation.then(() => this.command(DailTypeEnum.COMMAND_DIAL_DELETE, wish)));
  }

  deliver({ id, path, replacedId, prepare }: FaceDelivery): TransferJob {
    const { mac, pid } = this;
    const code = replacedId ? DailTypeEnum.COMMAND_DIAL_REPLACE : DailTypeEnum.COMMAND_DIAL_DOWNLOAD;
    const wish = { oldDialId: replacedId ?? NONE, newDialId: id, filePath: path, pid };
    return {
      mac,
      prepare,
      negotiate: () => Iot.devicesManager.paramsNegotiate(prepare ? '' : pid, mac),
      start: async (ask) => {
        await ask(handOver(mac, path));
        await ask(this.command(code, wish));
      },
      reports: 'DialEvent',
    };
  }

  withFace(id: string, { ids, capacity }: FacesOnWatch, replacedId = ''): FacesOnWatch {
    const holds = (face: string) => ids.some((held) => isSameFace(held, face));
    // With 3 and 8 on the watch, installing 9 in place of 8 gives 3, 9; if no held face matches
    // `replacedId`, it gives 3, 8, 9. A face that is already held leaves the list as it is and
    // only becomes active.
    const changed = holds(replacedId)
      ? ids.map((held) => (isSameFace(held, replacedId) ? id : held))
      : [...ids, id];
    return { ids: holds(id) ? ids : changed, activeId: id, capacity };
  }

  private command(code: DailTypeEnum, argument?: object) {
    const text = argument ? JSON.stringify(argument) : '';
    return Iot.devicesManager.commandDialsOrder(this.mac, String(code), text);
  }
}

/**
 * The conversion accepts both the number 1 and the text "1". Other answers count as a refusal,
 * whereas a timeout or failed request is passed on as an error.
 */
async function isAccepted(answer: Promise<unknown>): Promise<boolean> {
  return Number(await withTimeout(LONGEST_ANSWER_MS, answer)) === ACCEPTED;
}
