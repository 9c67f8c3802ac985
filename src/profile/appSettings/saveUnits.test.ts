import { createTestNavigation } from '../../app/navigation/testing';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { DataCache, LengthUnit } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { UnitsSettingScreen } from './UnitsSettingScreen';

jest.mock('../../cloud/VmWatchFetchAccess');

const { IN_MI, CM_KM } = LengthUnit;

it.each([
  ['accepts', () => {}, [['', '1']], IN_MI],
  ['rejects', () => Promise.reject(new CloudFailure({ code: 500, message: '' })), [], CM_KM],
])(
  'saves new units on the phone and the watch only if the cloud accepts them (here it %s them)',
  async (_, respond, expectedCommands, expectedUnit) => {
    const cache = DataCache.getInstance();
    await cache.whenLoaded;
    cache.unitProps.lengthUnitType = CM_KM;
    const sendToCloud = mockRequest('_onHttpSaveUnit', respond);
    const setLengthUnit = jest.spyOn(Iot.devicesManager, 'setLengthUnit').mockReset().mockResolvedValue('');
    const screen = new UnitsSettingScreen(createTestNavigation());
    await screen.changeUnits({ lengthUnitType: IN_MI });
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(sendToCloud.mock.lastCall?.[0]).toMatchObject({ unitLength: 1 });
    expect(setLengthUnit.mock.calls).toEqual(expectedCommands);
    expect(cache.unitProps.lengthUnitType).toBe(expectedUnit);
    expect(screen.state).toMatchObject({ units: { lengthUnitType: expectedUnit }, showLoadingDialog: false });
  },
);
