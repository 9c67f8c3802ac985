import { HttpDelete, HttpGet, HttpPost } from '../http';
import UrlUtils from '../UrlUtils';
import {
  FORM_HEADER,
  getStandardHeaders,
  type OnFailure,
  type OnResponse,
  runCallbacks,
  type SessionParams,
} from './requestHelpers';

/** A watch face from the store, or one that the user has created. */
export interface FaceRecord {
  id: number;
  pid: string | number;
  name: string;
  /** The group in which the store shows the watch face. */
  style: string;
  image: string;
  aodImage?: string;
  file: string;
  /** In kilobytes. */
  size: number;
  downloads: number;
  /** 999 for a custom watch face. */
  customIndex?: number;
  dialInfos?: { name: string; describe: string; style: string; tag: string; region: string }[];
}

type OnFaceList = OnResponse<{ list: FaceRecord[] }>;

interface WatchModelParams extends SessionParams {
  pid: string | number;
}

export interface FaceQuery extends WatchModelParams {
  pageNum?: number;
  region: 'zh-CN' | 'en-US';
}

/** Number of watch faces per request. It's large enough for the complete store. */
const FACES_PER_REQUEST = 300;

const getFormHeaders = (session: SessionParams) => ({ ...getStandardHeaders(session), ...FORM_HEADER });

/** Requests for the store of watch faces and for the faces that a user has. */
export class VmDialAccess {
  /** Requests the watch faces in the store. */
  _onGetAllDials(params: FaceQuery, onSuccess?: OnFaceList, onFailure?: OnFailure): void {
    const { pid, pageNum, region } = params;
    const query = { pid, pageSize: FACES_PER_REQUEST, currentPage: pageNum, region };
    const request = { headers: getStandardHeaders(params), params: query };
    runCallbacks(HttpGet(UrlUtils._getAllDials(), request), onSuccess, onFailure);
  }

  /** Requests the watch faces that the user has added. */
  _onGetMyDials(params: FaceQuery, onSuccess?: OnFaceList, onFailure?: OnFailure): void {
    const { pid, pageNum, region } = params;
    const query = { pid, pageSize: FACES_PER_REQUEST, pageNum, region };
    const request = { headers: getStandardHeaders(params), params: query };
    runCallbacks(HttpGet(UrlUtils._getMyDials(), request), onSuccess, onFailure);
  }

  /** Requests one watch face. */
  _onGetDialDetail(
    params: FaceQuery & { id: string | number },
    onSuccess?: OnResponse<FaceRecord>,
    onFailure?: OnFailure,
  ): void {
    const { id, pid, region } = params;
    const request = { headers: getStandardHeaders(params), params: { pid, region } };
    runCallbacks(HttpGet(UrlUtils._getDialDetail(id), request), onSuccess, onFailure);
  }

  /** Removes watch faces from those that the user has added. */
  _onDeleteDial(
    params: SessionParams & { idList: (string | number)[] },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params), data: params.idList };
    runCallbacks(HttpDelete(UrlUtils._deleteDial(), request), onSuccess, onFailure);
  }

  /** Adds a watch face from the store to those of the user. */
  _onAddMyDial(
    params: WatchModelParams & { id: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { id, pid } = params;
    const request = { headers: getFormHeaders(params), params: { pid } };
    runCallbacks(HttpPost(UrlUtils._dialAddUrl(id), undefined, request), onSuccess, onFailure);
  }

  /** Searches the store. */
  _onGetSearchDial(
    params: FaceQuery & { keyword: string; pageSize: number },
    onSuccess?: OnFaceList,
    onFailure?: OnFailure,
  ): void {
    const { pid, keyword, pageSize, pageNum, region } = params;
    const query = { pid, keyword, pageSize, currentPage: pageNum, region };
    const request = { headers: getStandardHeaders(params), params: query };
    runCallbacks(HttpGet(UrlUtils._getSearchDial(), request), onSuccess, onFailure);
  }

  /** Saves a custom watch face. */
  _onUpdateCustomDial(
    params: WatchModelParams & { formData: FormData },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { pid, formData } = params;
    const request = { headers: getFormHeaders(params), params: { pid } };
    runCallbacks(HttpPost(UrlUtils._onUpdateCustomDial(), formData, request), onSuccess, onFailure);
  }

  /** Requests the user's custom watch faces. */
  _onGetCustomDial(
    params: WatchModelParams & { customIndex: number; pageSize?: number; currentPage?: number },
    onSuccess?: OnFaceList,
    onFailure?: OnFailure,
  ): void {
    const { pid, customIndex, pageSize = 12, currentPage = 1 } = params;
    const query = { pid, customIndex, pageSize, currentPage };
    const request = { headers: getFormHeaders(params), params: query };
    runCallbacks(HttpGet(UrlUtils._onGetCustomDial(), request), onSuccess, onFailure);
  }

  /** Deletes a custom watch face. */
  _onDeleteCustomDial(
    params: SessionParams & { dialId: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getFormHeaders(params) };
    runCallbacks(HttpDelete(UrlUtils._onDeleteCustomDial(params.dialId), request), onSuccess, onFailure);
  }
}
