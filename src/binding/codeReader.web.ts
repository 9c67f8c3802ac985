import { Asset } from 'expo-asset';

/** Browsers that cannot read codes get a reader. It takes its larger part from the app's own files, not from the net. */
export async function prepareCodeReader(): Promise<void> {
  if ('BarcodeDetector' in globalThis) return;
  const { setZXingModuleOverrides } = await import('barcode-detector/ponyfill');
  const { uri } = Asset.fromModule(require('zxing-wasm/reader/zxing_reader.wasm'));
  setZXingModuleOverrides({ locateFile: () => uri });
}
