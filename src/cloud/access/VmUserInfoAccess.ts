import { DataCache } from '../../platform/DataCache';
import { FileStore } from '../../platform/FileStore';
import { type CloudResponse, HttpGet, HttpPost, HttpPut } from '../http';
import UrlUtils from '../UrlUtils';
import type { ExercisePlan, UnitSettings, UserProfile } from '../userProfile';
import {
  APP_VERSION,
  createRequestIdHeader,
  getClientIdHeader,
  getJwtTokenHeader,
  getStandardHeaders,
  JSON_HEADER,
  MULTIPART_HEADER,
  type OnFailure,
  type OnResponse,
  runCallbacks,
  type SessionParams,
} from './requestHelpers';

/**
 * Changes to the profile. The caller encrypts the personal values. Missing units are sent as the app currently uses
 * them. Other missing fields stay unchanged in the cloud.
 */
export interface ProfileParams extends SessionParams, Partial<UnitSettings> {
  gender?: string | number;
  height?: string;
  weight?: string;
  weightLb?: string;
  birth?: string;
  name?: string;
  exercisePlan?: Partial<ExercisePlan<string | number>>;
}

export interface AvatarParams extends SessionParams {
  /** The encrypted nickname. */
  name?: string;
  /** URI of the image on the phone. */
  imageUrl?: string;
}

/** Returns all four units, because the cloud gets them together. Missing ones are taken from the app's settings. */
function getAllUnits(params: Partial<UnitSettings>): UnitSettings {
  const { lengthUnitType, weightUnitType, tempUnitType, hourTimeUnit } = DataCache.getInstance().unitProps;
  return {
    unitLength: params.unitLength ?? lengthUnitType,
    unitWeight: params.unitWeight ?? weightUnitType,
    unitTemp: params.unitTemp ?? tempUnitType,
    unitTime: params.unitTime ?? hourTimeUnit,
  };
}

function createProfileBody(params: ProfileParams) {
  return {
    userId: params.userId,
    gender: params.gender,
    height: params.height,
    weight: params.weight,
    weightLb: params.weightLb,
    birthday: params.birth,
    exercisePlan: params.exercisePlan,
    nickName: params.name,
    ...getAllUnits(params),
    encryptInfo: 'AES',
    appVersion: APP_VERSION,
  };
}

/** Requests for the user's profile, goals and picture. */
export class VmUserInfoAccess {
  /**
   * Creates a profile. The app doesn't use this request: for new users, too, it saves the profile with
   * `_onUpdateUserInfoData`.
   */
  _onAddUserInfoData(params: ProfileParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const headers = getStandardHeaders(params);
    runCallbacks(
      HttpPost(UrlUtils._addUserInfoData(), createProfileBody(params), { headers }),
      onSuccess,
      onFailure,
    );
  }

  /** Requests the profile. The gender in the response isn't encrypted, but the other personal values are. */
  _onQueryUserInfoData(
    params: SessionParams,
    onSuccess?: OnResponse<Partial<UserProfile>>,
    onFailure?: OnFailure,
  ): void {
    const query = { encryptInfo: 'AES', appVersion: APP_VERSION };
    const request = { headers: getStandardHeaders(params), params: query };
    runCallbacks(HttpGet(UrlUtils._queryUserInfoData(), request), onSuccess, onFailure);
  }

  /** Like `_onQueryUserInfoData`, but with a newer endpoint. Its response has the gender in encrypted form, too. */
  _onQueryUserInfoNewData(
    params: SessionParams,
    onSuccess?: OnResponse<Partial<UserProfile>>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(HttpGet(UrlUtils._queryUserInfoNewData(), request), onSuccess, onFailure);
  }

  /** Changes the profile. */
  _onUpdateUserInfoData(params: ProfileParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const headers = getStandardHeaders(params);
    runCallbacks(
      HttpPut(UrlUtils._updateUserInfo(), createProfileBody(params), { headers }),
      onSuccess,
      onFailure,
    );
  }

  /** Like `_onUpdateUserInfoData`, but with a newer endpoint. */
  _onUpdateUserInfoNewData(params: ProfileParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const headers = getStandardHeaders(params);
    runCallbacks(
      HttpPut(UrlUtils._updateUserInfoNew(), createProfileBody(params), { headers }),
      onSuccess,
      onFailure,
    );
  }

  /** Changes only the units in the profile. */
  _onHttpSaveUnit(
    params: SessionParams & Partial<UnitSettings>,
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const body = { userId: params.userId, ...getAllUnits(params) };
    runCallbacks(
      HttpPut(UrlUtils._updateUserInfo(), body, { headers: getStandardHeaders(params) }),
      onSuccess,
      onFailure,
    );
  }

  /** Lets the cloud upload the user's workouts to Strava. The caller encrypts the code. */
  _onSaveStravaCode(
    params: SessionParams & { stravaCode: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { stravaCode } = params;
    const headers = {
      ...JSON_HEADER,
      ...createRequestIdHeader(),
      ...getJwtTokenHeader(params),
      ...getClientIdHeader(params),
    };
    runCallbacks(HttpPost(UrlUtils._getWomenHealthUrl(), { stravaCode }, { headers }), onSuccess, onFailure);
  }

  /** Changes the user's picture and nickname. */
  _onUpdateUserInfoAvatar(
    params: AvatarParams,
    onSuccess?: OnResponse<{ headUrl: string }>,
    onFailure?: OnFailure,
  ): void {
    runCallbacks(uploadAvatar(params), onSuccess, onFailure);
  }
}

async function uploadAvatar(params: AvatarParams): Promise<CloudResponse> {
  const { imageUrl, name } = params;
  const form = new FormData();
  if (imageUrl) {
    // In a browser, the URI may be a very long data URL, so use only its end.
    const fileName = `${Date.now()}_${imageUrl.split('/').pop()?.slice(-64)}`;
    form.append('head', await FileStore.createFilePart(imageUrl, fileName, 'multipart/form-data'));
    form.append('encryptInfo', 'AES');
    form.append('appVersion', APP_VERSION);
  }
  const headers = { ...getStandardHeaders(params), ...getClientIdHeader(params), ...MULTIPART_HEADER };
  return HttpPut(UrlUtils._updateUserInfoAvatar(), form, { headers, params: { nickName: name } });
}
