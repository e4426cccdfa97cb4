/*
 * Creates the users and then the relations between them: friendships, followers and Lan's blocks.
 * The tables refer to people by id. A person's position in PEOPLE also decides the phone number
 * and, for those offline, the time last online, so inserting someone in the middle changes both
 * for the people after. Other seeds look up names, pictures and mentions in `data.users`, which
 * `seedPeople` fills.
 */
import { TIME_HOUR, TIME_MIN } from 'zelto-app-base/model/domain';
import type { Data, User } from '../records';
import { befriend, relate } from '../relations';
import { createUser } from '../session';

type PersonSeed = [id: string, name: string, sex: User['sex'], born: string, avatarCode?: string, roles?: string[]];

/** `npm start` lists the first five as accounts for signing in. */
const PEOPLE: PersonSeed[] = [
  ['lan', 'Nguyễn Thị Lan', 'female', '1996-03-14', 'lan'],
  ['minh', 'Trần Minh', 'male', '1995-11-02', 'minh'],
  ['hoa', 'Phạm Thu Hoa', 'female', '1992-07-21', 'hoa'],
  ['son', 'Lê Hồng Sơn', 'male', '1989-01-30', 'son', ['REVIEWER']],
  ['quan', 'Đỗ Quân', 'male', '1987-05-09', 'quan', ['DIRECTOR', 'REVIEWER']],
  ['thao', 'Vũ Thanh Thảo', 'female', '1997-09-18', 'thao'],
  ['huy', 'Ngô Gia Huy', 'male', '1996-12-25', 'huy'],
  ['ngoc', 'Bùi Bảo Ngọc', 'female', '1998-04-06', 'ngoc'],
  ['linh', 'Đặng Khánh Linh', 'female', '1999-08-11', 'linh'],
  ['duc', 'Hoàng Anh Đức', 'male', '1993-02-17', 'duc'],
  ['trang', 'Lý Thùy Trang', 'female', '1995-10-29', 'trang'],
  ['bao', 'Bảo Ăn Sập', 'male', '1994-06-03', 'pho'],
  ['phuong', 'Hồ Mai Phương', 'female', '1997-01-12', 'sen'],
  ['nam', 'Trương Hoài Nam', 'male', '1990-09-05', 'nam'],
  ['tuan', 'Phan Anh Tuấn', 'male', '1994-03-27', 'da-lat'],
  ['mai', 'Dương Ngọc Mai', 'female', '1998-11-15'],
  ['khanh', 'Võ Quốc Khánh', 'male', '1991-09-02', 'sai-gon-dem'],
  ['vy', 'Cao Tường Vy', 'female', '2000-05-20', 'meo'],
  ['yen', 'Tạ Hải Yến', 'female', '1996-08-08', 'bien'],
  ['long', 'Đinh Hoàng Long', 'male', '1992-12-01'],
  ['ha', 'Mạc Thu Hà', 'female', '1993-04-23', 'ruong-bac-thang'],
  ['nhi', 'Châu Uyển Nhi', 'female', '2001-02-14'],
  ['kiet', 'Lâm Tuấn Kiệt', 'male', '1995-07-07'],
  ['tam', 'Bán Hàng Giá Gốc', 'male', '1990-01-01'],
];

const ONLINE = ['hoa', 'thao', 'linh', 'phuong', 'tuan'];

/**
 * These are friends of Lan, though not necessarily of each other: Minh and Hoa share no circle.
 */
const FRIENDS_OF_LAN = ['minh', 'hoa', 'thao', 'huy', 'ngoc'];

/** Within a group, everyone is a friend of everyone else. */
const CIRCLES = [
  ['minh', 'huy', 'tuan', 'duc', 'long'],
  ['thao', 'ngoc', 'mai', 'trang', 'nhi'],
  ['hoa', 'quan', 'son', 'yen'],
  ['phuong', 'nam', 'ha', 'khanh'],
  ['linh', 'vy', 'bao'],
];

/** The followers of each user. Friends don't follow each other automatically. */
const FOLLOWERS: Record<string, string[]> = {
  lan: ['minh', 'thao', 'linh', 'duc', 'trang', 'tuan', 'mai', 'yen', 'nhi', 'ha'],
  minh: ['lan', 'huy', 'long', 'linh'],
  thao: ['lan', 'ngoc', 'minh', 'vy'],
  linh: ['lan', 'vy', 'minh', 'bao'],
  duc: ['lan', 'tuan'],
  trang: ['lan', 'mai', 'nhi'],
  bao: ['lan', 'minh', 'linh', 'phuong', 'tuan', 'vy', 'khanh', 'ha', 'long', 'huy', 'nhi'],
  hoa: ['quan', 'son', 'minh'],
};

export function seedPeople(data: Data, now: number): void {
  PEOPLE.forEach(([id, name, sex, dateOfBirth, avatarCode, roles = []], index) => {
    const online = ONLINE.includes(id);
    // The first person, Lan, gets the number +84900000001. Those offline were last online at
    // intervals of 11 minutes per position: Lan 7 minutes ago, Minh 18, and Sơn, at index 3, 40.
    const user = createUser(id, {
      name,
      phoneNumber: `+849${String(index + 1).padStart(8, '0')}`,
      sex,
      dateOfBirth,
      interests: [sex === 'male' ? 'female' : 'male'],
      avatarCode,
      roles,
      online,
      lastOnline: online ? now : now - (7 + index * 11) * TIME_MIN,
      notificationsSeen: now - 5 * TIME_HOUR,
    });
    data.users.set(id, user);
  });
  // Each friend of Lan forms a circle of two with her, which makes them her friends without making
  // them friends of one another.
  for (const circle of [...CIRCLES, ...FRIENDS_OF_LAN.map((id) => ['lan', id])]) {
    // Both directions are visited, so a circle of five leads to 20 calls and a pair to two.
    for (const one of circle) for (const other of circle) if (one !== other) befriend(data, one, other);
  }
  for (const [id, followers] of Object.entries(FOLLOWERS)) {
    // The follower comes first, so `lan: ['minh']` means that Minh follows Lan.
    for (const follower of followers) relate(data, follower, id, { follows: true });
  }
  // The block is set in one direction, from Lan.
  for (const id of ['kiet', 'tam']) relate(data, 'lan', id, { blocks: true });
}
