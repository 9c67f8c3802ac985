import { HttpDelete, HttpGet, HttpPost } from '../http';
import UrlUtils from '../UrlUtils';
import {
  answer,
  FORM_TYPE,
  type OnFailure,
  type OnResponse,
  type SessionParams,
  standard,
} from './requestHelpers';

/** A watch face of the market or of the user's own. */
export interface FaceRecord {
  id: number;
  pid: string | number;
  name: string;
  /** The heading under which the market shows it. */
  style: string;
  image: string;
  aodImage?: string;
  file: string;
  /** Kilobytes. */
  size: number;
  downloads: number;
  /** 999 for the face with a picture of the user's own. */
  customIndex?: number;
  dialInfos?: { name: string; describe: string; style: string; tag: string; region: string }[];
}

type Faces = OnResponse<{ list: FaceRecord[] }>;

interface OfModel extends SessionParams {
  pid: string | number;
}

export interface FaceQuery extends OfModel {
  pageNum?: number;
  region: 'zh-CN' | 'en-US';
}

const WHOLE_MARKET = 300;

const asForm = (session: SessionParams) => ({ ...standard(session), ...FORM_TYPE });

/** The market of watch faces, and the faces that a user has. */
export class VmDialAccess {
  _onGetAllDials(params: FaceQuery, onSuccess?: Faces, onFailure?: OnFailure): void {
    const { pid, pageNum, region } = params;
    const query = { pid, pageSize: WHOLE_MARKET, currentPage: pageNum, region };
    const request = { headers: standard(params), params: query };
    answer(HttpGet(UrlUtils._getAllDials(), request), onSuccess, onFailure);
  }

  _onGetMyDials(params: FaceQuery, onSuccess?: Faces, onFailure?: OnFailure): void {
    const { pid, pageNum, region } = params;
    const query = { pid, pageSize: WHOLE_MARKET, pageNum, region };
    const request = { headers: standard(params), params: query };
    answer(HttpGet(UrlUtils._getMyDials(), request), onSuccess, onFailure);
  }

  _onGetDialDetail(
    params: FaceQuery & { id: string | number },
    onSuccess?: OnResponse<FaceRecord>,
    onFailure?: OnFailure,
  ): void {
    const { id, pid, region } = params;
    const request = { headers: standard(params), params: { pid, region } };
    answer(HttpGet(UrlUtils._getDialDetail(id), request), onSuccess, onFailure);
  }

  _onDeleteDial(
    params: SessionParams & { idList: (string | number)[] },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: standard(params), data: params.idList };
    answer(HttpDelete(UrlUtils._deleteDial(), request), onSuccess, onFailure);
  }

  _onAddMyDial(
    params: OfModel & { id: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { id, pid } = params;
    const request = { headers: asForm(params), params: { pid } };
    answer(HttpPost(UrlUtils._dialAddUrl(id), undefined, request), onSuccess, onFailure);
  }

  _onGetSearchDial(
    params: FaceQuery & { keyword: string; pageSize: number },
    onSuccess?: Faces,
    onFailure?: OnFailure,
  ): void {
    const { pid, keyword, pageSize, pageNum, region } = params;
    const query = { pid, keyword, pageSize, currentPage: pageNum, region };
    const request = { headers: standard(params), params: query };
    answer(HttpGet(UrlUtils._getSearchDial(), request), onSuccess, onFailure);
  }

  /** Stores the face with a picture of the user's own. */
  _onUpdateCustomDial(
    params: OfModel & { formData: FormData },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { pid, formData } = params;
    const request = { headers: asForm(params), params: { pid } };
    answer(HttpPost(UrlUtils._onUpdateCustomDial(), formData, request), onSuccess, onFailure);
  }

  _onGetCustomDial(
    params: OfModel & { customIndex: number; pageSize?: number; currentPage?: number },
    onSuccess?: Faces,
    onFailure?: OnFailure,
  ): void {
    const { pid, customIndex, pageSize = 12, currentPage = 1 } = params;
    const query = { pid, customIndex, pageSize, currentPage };
    const request = { headers: asForm(params), params: query };
    answer(HttpGet(UrlUtils._onGetCustomDial(), request), onSuccess, onFailure);
  }

  _onDeleteCustomDial(
    params: SessionParams & { dialId: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: asForm(params) };
    answer(HttpDelete(UrlUtils._onDeleteCustomDial(params.dialId), request), onSuccess, onFailure);
  }
}
