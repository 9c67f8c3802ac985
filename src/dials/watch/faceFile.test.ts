import { FileStore } from '../../platform/FileStore';
import { downloadFace } from './faceFile';

it.each(['', 'http://cloud/', 'http://cloud/.', 'http://cloud/..'])(
  'takes no file from the address "%s", which names none',
  async (url) => {
    const download = jest.spyOn(FileStore, 'download');
    await expect(downloadFace(url)).rejects.toMatchObject({ problem: 'downloadFailed' });
    expect(download).not.toHaveBeenCalled();
  },
);
