import { Asset } from 'expo-asset';

/**
 * Adds a QR code reader to browsers without one. Its WebAssembly file is part of the app, so nothing is downloaded from
 * another server.
 */
export async function loadBarcodeDetector(): Promise<void> {
  if ('BarcodeDetector' in globalThis) return;
  const { setZXingModuleOverrides } = await import('barcode-detector/ponyfill');
  const { uri } = Asset.fromModule(require('zxing-wasm/reader/zxing_reader.wasm'));
  setZXingModuleOverrides({ locateFile: () => uri });
}
