import type { Database } from './database';

export interface CustomFace {
  id: number;
  pid: string;
  name: string;
  describe: string;
  tag: string;
  customIndex: number;
  /** Name of the image file. */
  image: string;
  addedAt: number;
}

/** The watch faces that users have added from the store, and their custom faces. */
export class WatchFaces {
  constructor(private readonly database: Database) {}

  addFaceToAccount(accountId: number, faceId: number, addedAt: number): void {
    this.database.run(
      'INSERT OR IGNORE INTO owned_faces (account_id, face_id, added_at) VALUES (?, ?, ?)',
      accountId,
      faceId,
      addedAt,
    );
  }

  removeFacesFromAccount(accountId: number, faceIds: readonly number[]): void {
    this.database.runInTransaction(() =>
      this.database.runForEachRow(
        'DELETE FROM owned_faces WHERE account_id = ? AND face_id = ?',
        faceIds.map((faceId) => [accountId, faceId]),
      ),
    );
  }

  /** Returns the IDs of the watch faces that the user has added, newest first. */
  getAddedFaceIds(accountId: number): number[] {
    return this.database
      .getRows<{ faceId: number }>(
        'SELECT face_id AS faceId FROM owned_faces WHERE account_id = ? ORDER BY added_at DESC, face_id',
        accountId,
      )
      .map(({ faceId }) => faceId);
  }

  /** Returns how many users have added each watch face. */
  countDownloadsByFace(): Map<number, number> {
    const rows = this.database.getRows<{ faceId: number; count: number }>(
      'SELECT face_id AS faceId, count(*) AS count FROM owned_faces GROUP BY face_id',
    );
    return new Map(rows.map(({ faceId, count }) => [faceId, count]));
  }

  findCustomFace(accountId: number, pid: string): CustomFace | undefined {
    return this.database.getRow(
      `SELECT id, pid, name, describe, tag, custom_index AS customIndex, image, added_at AS addedAt
        FROM custom_faces WHERE account_id = ? AND pid = ?`,
      accountId,
      pid,
    );
  }

  /** Saves a custom face. Users have one for each watch model. */
  saveCustomFace(accountId: number, face: Omit<CustomFace, 'id'>): void {
    this.database.run(
      `INSERT OR REPLACE INTO custom_faces (account_id, pid, name, describe, tag, custom_index, image, added_at)
        VALUES (?, ?, ?, ?, ?, ?, ?, ?)`,
      accountId,
      face.pid,
      face.name,
      face.describe,
      face.tag,
      face.customIndex,
      face.image,
      face.addedAt,
    );
  }

  /** Deletes a custom face and returns the name of its image. Returns undefined if it doesn't belong to the account. */
  deleteCustomFace(accountId: number, id: number): string | undefined {
    const face = this.database.getRow<{ image: string }>(
      'SELECT image FROM custom_faces WHERE account_id = ? AND id = ?',
      accountId,
      id,
    );
    if (face) this.database.run('DELETE FROM custom_faces WHERE id = ?', id);
    return face?.image;
  }
}
