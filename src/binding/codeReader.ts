/** Does nothing, because phones can read QR codes without help. */
export async function loadBarcodeDetector(): Promise<void> {}
