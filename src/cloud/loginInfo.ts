/** The user in the login response. */
export interface UserVO {
  userId: number;
  nickName: string;
  /** Encrypted. */
  email: string;
  headUrl: string;
  /** Host of the regional cloud. */
  host: string;
  appMqUrl: string;
  /** Password for the push connection. */
  token: string;
  groupId: unknown;
  placeId: string | number;
  fileUrl: string;
}

export interface SessionTokens {
  jwtToken: string;
  vmtoken: string;
  refreshToken: string;
}

export interface LoginInfo extends SessionTokens {
  userVO: UserVO;
  /** The token from Google or Apple, if the user logged in that way. */
  third_token?: string;
}

/** The saved email account. */
export interface AccountInfo {
  account: string;
  password: string;
  /** Whether `account` and `password` are encrypted. */
  isAes: boolean;
}
