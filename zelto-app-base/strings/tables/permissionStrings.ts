/*
 * Names the kinds of message a room permission covers, in Vietnamese and English.
 */
import { stringTable } from '../StringTable';

/**
 * The keys are looked up as written, in snake case.
 */
export const permissionStrings = stringTable(['vi', 'en'], {
  room_send_text: { vi: 'Gởi tin nhắn', en: 'Send text message' },
  room_send_video: { vi: 'Gởi Video', en: 'Send video' },
  room_send_photo: { vi: 'Gởi hình ảnh', en: 'Send photo' },
  room_send_audio: { vi: 'Gởi tin nhắn thoại', en: 'Send voice message' },
  room_send_location: { vi: 'Gởi tọa độ', en: 'Send location' },
});
