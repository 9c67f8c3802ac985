/*
 * Serves the known watch models and, for one model, an image per case colour. Both routes
 * authenticate first and then build image names from the pid and a colour tag, which getFileUrl
 * turns into URLs.
 */
import type { FastifyInstance } from 'fastify';
import type { Cloud } from '../cloud';
import { STANDARD_HEADERS } from '../RequestAuthenticator';
import { readInteger } from '../readInput';
import { invalidParameterFailure, successResponse } from '../responses';
import { getFileUrl } from './serverUrls';

export interface Product {
  pid: number;
  type: string;
  name: string;
}

const PRODUCTS: readonly Product[] = [
  { pid: 2195045234, type: 'WATCH_BAND', name: 'QIV Watch Kesto' },
  { pid: 888612945, type: 'WATCH_BAND', name: 'Watch Kesto 2' },
];

/** Colours of the case, by the tag that a watch advertises. */
export const WATCH_COLORS: Readonly<Record<string, string>> = {
  '01': '#2c2f34',
  '02': '#c9ccd1',
  '03': '#d8b48f',
  '04': '#3f5f8a',
};

/**
 * Throws for an unknown pid instead of returning undefined, so callers can use it as a check and
 * need no test of their own.
 */
export function getProduct(pid: number): Product {
  const product = PRODUCTS.find((candidate) => candidate.pid === pid);
  if (!product) throw invalidParameterFailure('pid');
  return product;
}

export function addCatalogueRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.get('/vm/v4/watch/product', async (request) => {
    cloud.authenticator.authenticate(request, { keyId: true, clientId: true, tokens: 'session' });
    return successResponse({
      categories: [{ id: 1101, name: 'WATCH_BAND' }],
      productions: PRODUCTS.map((product) => ({
        ...product,
        icon: getFileUrl(request, `watch-${product.pid}-01.png`),
      })),
      scenes: [],
      updateTime: '2026-01-01 00:00:00',
    });
  });

  app.get('/vm/v4/watch/product/image', async (request) => {
    cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const { pid } = getProduct(readInteger(request.query, 'pid'));
    // The tags keep the order in which they are written, because keys with a leading zero don't
    // count as array indexes. For pid 888612945 and tag 02 the image is watch-888612945-02.png.
    return successResponse(
      Object.keys(WATCH_COLORS).map((tag) => ({ tag, img: getFileUrl(request, `watch-${pid}-${tag}.png`) })),
    );
  });
}
