/** A response of the cloud, the helpdesk or the help articles. */
export interface CloudResponse<Data = unknown> {
  /** Success is 2000 from the cloud and "200" from the helpdesk. */
  code: number | string;
  data: Data;
  message: string;
}

export interface RequestOptions {
  headers?: Record<string, string | undefined>;
  /** Query parameters of the URL. */
  params?: Record<string, unknown>;
  /**
   * Whether the body or the response may be so large that its transfer takes longer than the client's normal timeout.
   * Forms with files don't need this option.
   */
  isLargeTransfer?: boolean;
}
