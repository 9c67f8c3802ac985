import type { AxiosRequestConfig } from 'axios';
import { client } from './client';

/** A form with a file may take its time, as long as something moves. `end` stops the watch over it. */
export function movingUpload(): { config: AxiosRequestConfig; end: () => void } {
  const patience = client.defaults.timeout;
  const abort = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const end = () => clearTimeout(timer);
  const wait = () => {
    end();
    timer = setTimeout(() => abort.abort(), patience);
  };
  wait();
  const config = { timeout: 0, signal: abort.signal, onUploadProgress: wait, onDownloadProgress: wait };
  return { config, end };
}
