/** What the cloud, the helpdesk and the help articles answer with. */
export interface CloudResponse<Data = unknown> {
  /** 2000 from the cloud and "200" from the helpdesk mean success. */
  code: number | string;
  data: Data;
  message: string;
}

export interface RequestOptions {
  headers?: Record<string, string | undefined>;
  /** Fields of the address. */
  params?: Record<string, unknown>;
}
