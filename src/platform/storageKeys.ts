/** Keys of the records in `StorageUtils`. The modules that use them export them under the same names. */
export const USER_INFO = 'USERINFO';
export const ACCOUNT_INFO = 'ACCOUNTINFO';
export const LOGIN_TYPE = 'LOGINTYPE';
export const USER_INFOS = 'USERINFOS';
export const Product_Info = 'ProductInfo';
export const Device_Icon = 'DeviceICon';
export const BACKGROUND = 'BACKGROUND';
export const MSGTOGGLE = 'MSGTOGGLE';
export const NOTICE_GUIDE = 'NOTICEGUIDE';
export const NOTIFICATIONVALUE = 'NOTIFICATIONVALUE';
export const SPORT_PHONE = 'SPORTPHONE';
export const DIAL = 'DIAL';
export const TIMESTAMP = 'TIMESTAMP';
export const CLOCKCONFIGS = 'CLOCKCONFIGS';
export const TASKCONFIGS = 'TASKCONFIGS';
export const QUICKREPLYCONFIGS = 'QUICKREPLYCONFIGS';
