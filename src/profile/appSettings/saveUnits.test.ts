import { DataCache, LengthUnit } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { saveUnits } from './saveUnits';

const mockSave = jest.fn();

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onHttpSaveUnit = mockSave;
  },
}));

const { IN_MI, CM_KM } = LengthUnit;

it.each([
  ['accepts', 2000, [['', '1']], IN_MI],
  ['rejects', 500, [], CM_KM],
])(
  'saves new units on the phone and the watch only if the cloud accepts them (here it %s them)',
  async (_, responseCode, expectedCommands, expectedUnit) => {
    const cache = DataCache.getInstance();
    await cache.whenLoaded;
    cache.unitProps.lengthUnitType = CM_KM;
    mockSave.mockImplementation((_params, onSuccess, onFailure) =>
      responseCode === 2000 ? onSuccess({ code: responseCode }) : onFailure({ code: responseCode }),
    );
    const setLengthUnit = jest.spyOn(Iot.devicesManager, 'setLengthUnit').mockReset().mockResolvedValue('');
    await saveUnits(undefined, { lengthUnitType: IN_MI });
    await new Promise((resolve) => setTimeout(resolve, 20));
    // Units that the user didn't edit must not be sent, because they may have been changed on another phone.
    expect(mockSave.mock.lastCall?.[0]).toMatchObject({ unitLength: 1, unitWeight: undefined });
    expect(setLengthUnit.mock.calls).toEqual(expectedCommands);
    expect(cache.unitProps.lengthUnitType).toBe(expectedUnit);
  },
);
