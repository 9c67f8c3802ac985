import { maskSecrets } from './maskSecrets';
import { IotAppManager } from './native/IotAppManager';

/** Writes one line per call to the log file, without secrets. Users can send this file to the manufacturer. */
export class ConsoleLog {
  static _onConsoleLog(tag: string, message: string): void {
    const lines = maskSecrets(message).split(/[\r\n]+/);
    IotAppManager.instance.reactLog(tag, lines.map((line) => line.trim()).join(' '));
  }
}
