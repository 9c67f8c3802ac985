import { maskSecrets } from './maskSecrets';
import { IotAppManager } from './native/IotAppManager';

/** Writes to the log file that a user may send to the maker: one line a call, nothing secret in it. */
export class ConsoleLog {
  static _onConsoleLog(tag: string, message: string): void {
    const lines = maskSecrets(message).split(/[\r\n]+/);
    IotAppManager.instance.reactLog(tag, lines.map((line) => line.trim()).join(' '));
  }
}
