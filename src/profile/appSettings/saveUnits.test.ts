import { createTestNavigation } from '../../app/navigation/testing';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DataCache, LengthUnit } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { UnitsSettingScreen } from './UnitsSettingScreen';

jest.mock('../../cloud/VmWatchFetchAccess');

const { IN_MI, CM_KM } = LengthUnit;

it.each([
  ['accepts', () => {}, [['', '1']], [['8000', '4.0', '400']], IN_MI],
  ['rejects', () => Promise.reject(new CloudFailure({ code: 500, message: '' })), [], [], CM_KM],
])(
  'saves new units, and the distance goal in the new unit, only if the cloud accepts them (here it %s them)',
  async (_, respond, expectedCommands, expectedGoals, expectedUnit) => {
    const cache = DataCache.getInstance();
    await cache.whenLoaded;
    cache.unitProps.lengthUnitType = CM_KM;
    const sendToCloud = mockRequest('_onHttpSaveUnit', respond);
    const setLengthUnit = jest.spyOn(Iot.devicesManager, 'setLengthUnit').mockReset().mockResolvedValue('');
    const { devicesManager, appManager } = Iot;
    jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
    const setDailyTarget = jest.spyOn(devicesManager, 'setDailyTarget').mockReset().mockResolvedValue('');
    const [step, heat, distance] = await Promise.all(['8000', '400', '6'].map(appManager.aesEncrypt));
    ConnectDevicePresence.getInstance().userInfo = { exercisePlan: { step, heat, distance } };
    const screen = new UnitsSettingScreen(createTestNavigation());
    await screen.changeUnits({ lengthUnitType: IN_MI });
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(sendToCloud.mock.lastCall?.[0]).toMatchObject({ unitLength: 1 });
    expect(setLengthUnit.mock.calls).toEqual(expectedCommands);
    expect(setDailyTarget.mock.calls).toEqual(expectedGoals);
    expect(cache.unitProps.lengthUnitType).toBe(expectedUnit);
    expect(screen.state).toMatchObject({ units: { lengthUnitType: expectedUnit }, showLoadingDialog: false });
  },
);
