/*
 * Checks how the camera roll reducer splits new photos from seen ones, and what survives storing
 * and signing out.
 */
import { expect, it, vi } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { addCameraRollPhotos, cameraRollStateReducer as reduce, changeLastAccessCameraRollTime, fromJs, toJs } from './state';

const photo = (creationDate: number) => ({ id: `photo ${creationDate}`, uri: 'file:///photo.jpg', creationDate });
const photos = [photo(300), photo(200), photo(100)];

it('counts photos taken since the user last looked at them as new', () => {
  // Only 300 and 200 are later than 150. Looking again at 250 leaves just 300.
  const loaded = reduce(fromJs({ lastSeen: 150 }), addCameraRollPhotos(photos));
  expect(loaded).toEqual({ photos, lastSeen: 150, newPhotos: [photo(300), photo(200)] });
  vi.spyOn(Date, 'now').mockReturnValue(250);
  const seen = reduce(loaded, changeLastAccessCameraRollTime());
  expect(seen).toEqual({ photos, lastSeen: 250, newPhotos: [photo(300)] });
  expect(reduce(seen, resetGlobal())).toBe(seen);
  // Only `lastSeen` is stored; the photos have to be loaded again.
  expect(fromJs(toJs(seen))).toEqual({ photos: [], lastSeen: 250, newPhotos: [] });
  // Without a stored time `lastSeen` is 0, which marks nothing as new.
  expect(reduce(fromJs({}), addCameraRollPhotos(photos)).newPhotos).toEqual([]);
});
