import { FileStore } from '../../platform/FileStore';
import { type CloudResponse, HttpGet, HttpPost, HttpPut } from '../http';
import UrlUtils from '../UrlUtils';
import type { ExercisePlan, UnitChoices, UserProfile } from '../userProfile';
import {
  APP_VERSION,
  answer,
  client,
  JSON_TYPE,
  MULTIPART_TYPE,
  type OnFailure,
  type OnResponse,
  requestId,
  type SessionParams,
  sessionToken,
  standard,
} from './requestHelpers';

/** Personal values come enciphered. What is left out stays as the cloud has it. */
export interface ProfileChange extends SessionParams, Partial<UnitChoices> {
  gender?: string | number;
  height?: string;
  weight?: string;
  weightLb?: string;
  birth?: string;
  name?: string;
  exercisePlan?: Partial<ExercisePlan<string | number>>;
}

export interface AvatarChange extends SessionParams {
  name?: string;
  /** The picture's place on the phone. */
  imageUrl?: string;
}

function profileBody(change: ProfileChange) {
  return {
    userId: change.userId,
    gender: change.gender,
    height: change.height,
    weight: change.weight,
    weightLb: change.weightLb,
    birthday: change.birth,
    exercisePlan: change.exercisePlan,
    nickName: change.name,
    unitLength: change.unitLength,
    unitWeight: change.unitWeight,
    unitTemp: change.unitTemp,
    unitTime: change.unitTime,
    encryptInfo: 'AES',
    appVersion: APP_VERSION,
  };
}

/** The user's profile, goals and picture. */
export class VmUserInfoAccess {
  _onAddUserInfoData(params: ProfileChange, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const headers = standard(params);
    answer(HttpPost(UrlUtils._addUserInfoData(), profileBody(params), { headers }), onSuccess, onFailure);
  }

  _onQueryUserInfoData(
    params: SessionParams,
    onSuccess?: OnResponse<Partial<UserProfile>>,
    onFailure?: OnFailure,
  ): void {
    const query = { encryptInfo: 'AES', appVersion: APP_VERSION };
    const request = { headers: standard(params), params: query };
    answer(HttpGet(UrlUtils._queryUserInfoData(), request), onSuccess, onFailure);
  }

  _onQueryUserInfoNewData(
    params: SessionParams,
    onSuccess?: OnResponse<Partial<UserProfile>>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: standard(params) };
    answer(HttpGet(UrlUtils._queryUserInfoNewData(), request), onSuccess, onFailure);
  }

  _onUpdateUserInfoData(params: ProfileChange, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const headers = standard(params);
    answer(HttpPut(UrlUtils._updateUserInfo(), profileBody(params), { headers }), onSuccess, onFailure);
  }

  _onUpdateUserInfoNewData(params: ProfileChange, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const headers = standard(params);
    answer(HttpPut(UrlUtils._updateUserInfoNew(), profileBody(params), { headers }), onSuccess, onFailure);
  }

  /** Only the units, and nothing else of the profile. */
  _onHttpSaveUnit(
    params: SessionParams & Partial<UnitChoices>,
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { userId, unitLength, unitWeight, unitTemp, unitTime } = params;
    const body = { userId, unitLength, unitWeight, unitTemp, unitTime };
    answer(HttpPut(UrlUtils._updateUserInfo(), body, { headers: standard(params) }), onSuccess, onFailure);
  }

  /** Lets the cloud bring the user's workouts to Strava. The code comes enciphered. */
  _onSaveStravaCode(
    params: SessionParams & { stravaCode: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { stravaCode } = params;
    const headers = { ...JSON_TYPE, ...requestId(), ...sessionToken(params), ...client(params) };
    answer(HttpPost(UrlUtils._getWomenHealthUrl(), { stravaCode }, { headers }), onSuccess, onFailure);
  }

  _onUpdateUserInfoAvatar(
    params: AvatarChange,
    onSuccess?: OnResponse<{ headUrl: string }>,
    onFailure?: OnFailure,
  ): void {
    answer(changeAvatar(params), onSuccess, onFailure);
  }
}

async function changeAvatar(params: AvatarChange): Promise<CloudResponse> {
  const { imageUrl, name } = params;
  const form = new FormData();
  if (imageUrl) {
    // In a browser the address may be the picture itself, and have no end.
    const fileName = `${Date.now()}_${imageUrl.split('/').pop()?.slice(-64)}`;
    form.append('head', await FileStore.formPart(imageUrl, fileName, 'multipart/form-data'));
    form.append('encryptInfo', 'AES');
    form.append('appVersion', APP_VERSION);
  }
  const headers = { ...standard(params), ...client(params), ...MULTIPART_TYPE };
  return HttpPut(UrlUtils._updateUserInfoAvatar(), form, { headers, params: { nickName: name } });
}
