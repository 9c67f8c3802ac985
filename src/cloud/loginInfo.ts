/** The user as the login reply gives him. */
export interface UserVO {
  userId: number;
  nickName: string;
  /** A cipher text. */
  email: string;
  headUrl: string;
  /** The regional cloud's host. */
  host: string;
  appMqUrl: string;
  /** The password of the push connection. */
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
  /** The token of a Google or Apple sign-in. */
  third_token?: string;
}

/** The remembered e-mail account. */
export interface AccountInfo {
  account: string;
  password: string;
  /** Both texts are enciphered. */
  isAes: boolean;
}
