import { randomUUID } from 'node:crypto';
import type { Database } from './database';

export interface StoredFile {
  type: string;
  body: Uint8Array;
}

/** Uploaded files. They are stored in the database, so that names from outside are never used as paths. */
export class Files {
  constructor(private readonly database: Database) {}

  /** Stores a file and returns the name under which it is served. */
  saveFile(type: string, body: Uint8Array): string {
    const name = randomUUID();
    this.database.run('INSERT INTO files (name, type, body) VALUES (?, ?, ?)', name, type, body);
    return name;
  }

  findFile(name: string): StoredFile | undefined {
    return this.database.getRow('SELECT type, body FROM files WHERE name = ?', name);
  }

  deleteFile(name: string): void {
    this.database.run('DELETE FROM files WHERE name = ?', name);
  }
}
