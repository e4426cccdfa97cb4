/*
 * Queues five names and pictures for review, copying the user's current name or picture code and
 * attaching the rules for that kind of content.
 */
import type { Data, Review } from '../records';

const NAME_RULES = [
  { keyword: 'ad', text: 'Quảng cáo, bán hàng' },
  { keyword: 'insult', text: 'Xúc phạm người khác' },
  { keyword: 'impersonation', text: 'Giả danh người hoặc tổ chức khác' },
];

const PICTURE_RULES = [
  { keyword: 'no-face', text: 'Không có mặt người' },
  { keyword: 'nudity', text: 'Hở hang' },
  { keyword: 'violence', text: 'Bạo lực' },
];

const PEOPLE: [userId: string, type: 'display_name' | 'avatar_media_code'][] = [
  ['tam', 'display_name'],
  ['bao', 'avatar_media_code'],
  ['vy', 'avatar_media_code'],
  ['bao', 'display_name'],
  ['khanh', 'avatar_media_code'],
];

/** The names and pictures that reviewers have to check first. */
export function seedReviews(data: Data): void {
  PEOPLE.forEach(([userId, type], index) => {
    // Users must be seeded first, since an unknown id throws here.
    const { name = '', avatarCode = '' } = data.users.get(userId)!;
    const isName = type === 'display_name';
    const fields: Review['fields'] = [{ id: userId, type, content: isName ? name : avatarCode }];
    // The token comes from the position, since a user can occur twice, as `bao` does with picture
    // and name.
    const token = `review-${index + 1}`;
    data.reviews.set(token, { token, userId, fields, terms: isName ? NAME_RULES : PICTURE_RULES });
  });
}
