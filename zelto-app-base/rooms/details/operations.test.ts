/*
 * Tests changing a conversation picture against a local service and the real store, with upload,
 * dialogs and waiting mocked. Each case checks what was sent, which alert appeared, and whether
 * the avatar key changed after the wait.
 */
import { delay } from 'es-toolkit';
import { alert } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { uploadMultiple } from 'zelto-app-base/media/upload';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { sentences } from 'zelto-app-base/strings/app';
import { commonErrors } from 'zelto-app-base/strings/common';
import { changeConversationPicture } from './operations';

// Only `delay` is replaced; the rest of the library keeps working for other code that imports it.
vi.mock('es-toolkit', async (original) => ({ ...(await original<object>()), delay: vi.fn() }));
vi.mock('platform/dialogs');
vi.mock('zelto-app-base/media/upload');

const service = await startServiceForLan();
const keyOf = () => store.getState().mediaState.avatarChangeKey;

beforeEach(() => void vi.clearAllMocks());

// Columns: test name, conversation, whether the upload works, and the expected alert, where
// undefined stands for success.
it.each([
  ['is reloaded after the service has processed it', 'hoi-me-an', true, undefined],
  ['that can’t be uploaded shows an error', 'hoi-me-an', false, commonErrors.errorUploadingAvatar],
  ['that the user may not change shows an error', 'lop-gom', true, sentences.refused],
])('of a conversation %s', async (_what, conversationId, isUploaded, message) => {
  vi.mocked(uploadMultiple).mockReturnValue(async () => (isUploaded ? [{ mediaCode: 'pho' }] : undefined));
  const before = keyOf();
  // the service needs time to process the picture
  vi.mocked(delay).mockImplementation(async () => expect(keyOf()).toBe(before));
  // Recording has to start before the dispatch. A refused change still appears here, whereas a
  // failed upload sends nothing.
  const sent = service.record(paths.updateConversationInfo);
  await store.dispatch(changeConversationPicture(conversationId, { url: 'file:///pho.jpg' }));
  expect(sent).toMatchObject(isUploaded ? [{ id: conversationId, avatarMediaCode: 'pho' }] : []);
  expect(vi.mocked(alert).mock.calls.map(([shown]) => shown.message)).toEqual(message ? [message] : []);
  expect([vi.mocked(delay).mock.calls.length === 1, keyOf() > before]).toEqual([!message, !message]);
});
