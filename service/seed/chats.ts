/*
 * Describes the sample conversations as plain data: chats between two people, groups, rooms and
 * rooms owned by users. Small builders fill in what conversations of one kind have in common, and
 * `CHATS` collects the finished list. Times are ages in minutes instead of dates, so a larger
 * number means an older message. Messages refer to users, topics and each other by id, so an id
 * changed in one place has to be changed wherever it is used.
 */
import type { Conversation, Message, Topic } from '../records';
import { gif, link, medium, pictures, sticker, youtube } from './media';

/**
 * The message fields that a seed may set directly. Author, age and text have their own places in
 * the tuple.
 */
type Given = 'id' | 'attachments' | 'code' | 'data' | 'topicId' | 'repliedThreadId' | 'targetMessageId' | 'revokedBy';

/**
 * All fields are optional, so a message names only what is special about it.
 */
interface Extra extends Partial<Pick<Message, Given>> {
  /**
   * Just a number. A seed doesn't say who the likes are from.
   */
  likes?: number;
}

/** Author, age in minutes, text and other fields. */
export type MessageSeed = [by: string, minutes: number, text?: string, extra?: Extra];

/**
 * The picked fields keep the types they have in a conversation, while the others have a shorter
 * form for writing by hand.
 */
export interface ChatSeed extends Pick<Conversation, 'id' | 'roomType' | 'title' | 'avatarCode' | 'backgroundCode'> {
  /**
   * User ids, not names. In a room the first one also writes the opening message.
   */
  members: string[];
  /**
   * User ids grouped by role, such as { admin: ['duc'], mod: ['tuan'] }.
   */
  managers?: Conversation['managers'];
  /**
   * A message belongs to a topic if its `topicId` equals one of these ids.
   */
  topics?: Pick<Topic, 'id' | 'title' | 'color'>[];
  /** How many minutes ago Lan last read it. Newer messages are unread. */
  lanReadUntil: number;
  /** Whether Lan still has to accept or decline it. */
  isRequest?: boolean;
  /** A user who isn't allowed to send photos here and has asked for permission. */
  asksForPhotos?: string;
  /**
   * Written from oldest to newest, so the minutes go down from one entry to the next.
   */
  messages: MessageSeed[];
}

/**
 * An event instead of something a person wrote: the text is undefined, and `code` with `data` says
 * what happened. The author is also the `owner` in the data.
 */
const newMember = (owner: string, minutes: number, addedMember: string): MessageSeed => [
  owner,
  minutes,
  undefined,
  { code: 'member-added', data: { owner, addedMember } },
];

/**
 * The event for a new topic, with `lan` fixed as its creator. It doesn't create the topic itself,
 * so id, title and color should agree with an entry in the chat's `topics`.
 */
const newTopic = (minutes: number, topicId: string, title: string, color: string): MessageSeed => [
  'lan',
  minutes,
  undefined,
  { code: 'topic-created', data: { owner: 'lan', topicId, title, color } },
];

/**
 * The id is made from the other person's, so solo('minh', …) becomes `lan-minh`. It stays unique
 * as long as there is one such chat per person.
 */
const solo = (id: string, lanReadUntil: number, messages: MessageSeed[], isRequest = false): ChatSeed => ({
  id: `lan-${id}`,
  roomType: 'solo',
  members: ['lan', id],
  lanReadUntil,
  isRequest,
  messages,
});

/**
 * The richest example, with topics, a thread, a quoted message, stickers, a video and a revoked
 * message. Messages that others refer to have an explicit `id`: three replies name
 * `tuan-nay-an-gi` as their thread, and one names `toi-nay-an-lau` as its target. With
 * `lanReadUntil` at 30, the messages aged 22 and 12 minutes are unread, while the one aged 89 is
 * read.
 */
const foodClub: ChatSeed = {
  id: 'hoi-me-an',
  roomType: 'group',
  title: 'Hội mê ăn 🍜',
  avatarCode: 'trai-cay',
  members: ['lan', 'minh', 'thao', 'bao', 'huy'],
  managers: { admin: ['lan'] },
  topics: [
    { id: 'chu-de-quan-moi', title: 'Quán mới cần thử', color: '#EF5350' },
    { id: 'chu-de-gop-tien', title: 'Góp tiền', color: '#42A5F5' },
  ],
  lanReadUntil: 30,
  messages: [
    ['lan', 1180, undefined, { code: 'conversation-title-changed', data: { owner: 'lan', title: 'Hội mê ăn 🍜' } }],
    newMember('lan', 1175, 'bao'),
    ['bao', 1170, 'Chào cả nhà, em xin phép ăn trước nói sau.'],
    ['huy', 1168, 'Đúng người rồi 😂'],
    ['thao', 1150, 'Tuần này ăn gì?', { id: 'tuan-nay-an-gi', likes: 2 }],
    ['minh', 1148, 'Bún bò!', { repliedThreadId: 'tuan-nay-an-gi' }],
    ['huy', 1147, 'Lẩu cá đuối', { repliedThreadId: 'tuan-nay-an-gi' }],
    ['lan', 1140, 'Gì cũng được, miễn có chè sau đó', { repliedThreadId: 'tuan-nay-an-gi', likes: 3 }],
    ['bao', 1130, undefined, { attachments: pictures('pho', 'ca-phe', 'trai-cay') }],
    ['bao', 1129, 'Ba chỗ em đi trong một buổi sáng.'],
    ['minh', 1120, 'Bao tử em làm bằng gì vậy?', { likes: 4 }],
    ['bao', 1118, undefined, { attachments: [sticker('001', '3.gif')] }],
    newTopic(1050, 'chu-de-quan-moi', 'Quán mới cần thử', '#EF5350'),
    ['bao', 1040, 'Bánh canh cua Trần Khắc Chân, đi trước 5 giờ chiều.', { topicId: 'chu-de-quan-moi' }],
    ['thao', 1030, 'Cơm tấm Nguyễn Phi Khanh, sườn dày hai phân.', { topicId: 'chu-de-quan-moi', likes: 2 }],
    ['huy', 1020, 'Bánh tráng nướng ở hồ Con Rùa.', { topicId: 'chu-de-quan-moi' }],
    newTopic(960, 'chu-de-gop-tien', 'Góp tiền', '#42A5F5'),
    ['lan', 950, 'Bữa trước 640 nghìn, chia năm là 128 nghìn một người nha.', { topicId: 'chu-de-gop-tien' }],
    ['minh', 940, 'Đã chuyển ✅', { topicId: 'chu-de-gop-tien' }],
    ['thao', 930, 'Mình cũng chuyển rồi', { topicId: 'chu-de-gop-tien' }],
    ['huy', 700, 'Sáng nay ai đi chợ Bà Chiểu không?'],
    ['thao', 690, 'Mưa vầy đi sao nổi'],
    ['huy', 688, 'Thì mặc áo mưa'],
    ['minh', 600, 'Coi clip này nè', { attachments: [youtube('jNQXAC9IVRw')] }],
    ['thao', 590, 'Xem rồi, cười xỉu'],
    ['bao', 420, 'Em nhắn lộn nhóm', { revokedBy: 'bao' }],
    ['huy', 418, 'Khai mau, định rủ ai đi ăn riêng?'],
    ['bao', 415, 'Không có, không có 😅'],
    ['lan', 300, 'Mưa lớn quá, tối nay ăn lẩu không?', { id: 'toi-nay-an-lau', likes: 3 }],
    ['bao', 298, 'Lẩu gà lá é, em biết chỗ', { targetMessageId: 'toi-nay-an-lau' }],
    ['minh', 290, 'Mình tới được lúc 7 giờ'],
    ['thao', 280, 'Hôm nay mình trực, ăn giùm mình nha'],
    ['huy', 275, 'Ăn giùm thì phải trả giùm'],
    ['thao', 270, '🙄'],
    ['lan', 200, 'Chốt 7 giờ, quán mái tôn xanh'],
    ['minh', 120, 'Mình đang tới, kẹt xe chút'],
    ['lan', 90, undefined, { attachments: pictures('mua') }],
    ['lan', 89, 'Đường trước quán nè, đi từ từ thôi'],
    ['bao', 22, '@lan chị giữ giùm em cái áo mưa nha', { id: 'ao-mua' }],
    ['huy', 12, 'Lần sau mình đặt bàn lớn cho'],
  ],
};

/**
 * Here `lan` is an ordinary member and others manage the group. Reading stopped 500 minutes ago,
 * so the last four messages, aged 380 to 340 minutes, are unread.
 */
const hiking: ChatSeed = {
  id: 'leo-nui-ba-den',
  roomType: 'group',
  title: 'Leo núi Bà Đen',
  avatarCode: 'da-lat',
  backgroundCode: 'da-lat',
  members: ['duc', 'lan', 'minh', 'tuan'],
  managers: { admin: ['duc'], mod: ['tuan'] },
  topics: [{ id: 'chu-de-do-mang-theo', title: 'Đồ mang theo', color: '#66BB6A' }],
  lanReadUntil: 500,
  messages: [
    newMember('duc', 1100, 'lan'),
    ['duc', 1090, 'Đèn đội đầu, hai lít nước, áo khoác mỏng.', { topicId: 'chu-de-do-mang-theo' }],
    ['tuan', 1000, 'Mình mang bếp ga mini, pha cà phê trên đỉnh.', { likes: 3 }],
    ['duc', 380, '@lan @minh xác nhận giúp mình trước 9 giờ tối nha', { id: 'xac-nhan' }],
    ['minh', 370, 'Mình đi!', { repliedThreadId: 'xac-nhan' }],
    ['tuan', 350, 'Lần trước đi hồ về nè', { attachments: [medium('thuyen')] }],
    ['tuan', 340, 'Dự báo thứ bảy trời nắng ☀️'],
  ],
};

/**
 * A small group without an avatar or topics. Zero minutes means read up to now, so nothing is
 * unread.
 */
const pottery: ChatSeed = {
  id: 'lop-gom',
  roomType: 'group',
  title: 'Lớp gốm thứ bảy',
  members: ['thao', 'lan', 'ngoc', 'mai'],
  managers: { admin: ['thao'] },
  lanReadUntil: 0,
  messages: [
    newMember('thao', 260, 'mai'),
    ['thao', 255, 'Cả lớp mặc đồ cũ nha, đất dính khó giặt lắm.'],
    ['ngoc', 250, 'Dạ, em mang tạp dề của mẹ.'],
    ['lan', 240, 'Mình mang bánh cho cả lớp!'],
  ],
};

/**
 * Needs at least one member, because the first one is the author of the only message and the `!`
 * merely silences the type check. The managers are the same for each room made here, even where
 * they aren't among the members, as in `bong-da`. The limit of 60 minutes makes a message aged 40
 * unread and one aged 65 read.
 */
const room = (id: string, title: string, backgroundCode: string, minutes: number, members: string[], text: string): ChatSeed => ({
  id,
  title,
  backgroundCode,
  roomType: 'room',
  members,
  managers: { admin: ['quan'], mod: ['hoa'] },
  lanReadUntil: 60,
  messages: [[members[0]!, minutes, text]],
});

/** A user's room has the id of its owner. */
const userRoom = (id: string, title: string, others: string[], message: MessageSeed): ChatSeed => ({
  id,
  title,
  roomType: 'userroom',
  members: [id, ...others],
  managers: { supervisor: [id] },
  lanReadUntil: 50,
  messages: [message],
});

/**
 * Has its own constant because `CHATS` adds `asksForPhotos` to it, which `room` has no parameter
 * for. The user named there, `nam`, is one of its members.
 */
const lobby = room(
  'sanh-chinh',
  'Sảnh chính',
  'sen',
  15,
  ['hoa', 'quan', 'lan', 'minh', 'phuong', 'nam', 'tuan'],
  'Chào mọi người, nhớ đọc quy định phòng nha.',
);

/**
 * The chats with `khanh` and `vy` pass `true` and are therefore requests still to be answered.
 * Their limit of 2000 minutes lies far before their only messages, aged 150 and 430, so these
 * count as unread. In the chat with `minh` the limit of 30 leaves just the message aged 18 unread.
 * The ids of rooms owned by users, such as `bao`, don't clash with chats between two people, since
 * those begin with `lan-`.
 */
export const CHATS: ChatSeed[] = [
  solo('minh', 30, [
    ['lan', 900, 'Chiều nay chạy bộ không?'],
    ['minh', 895, 'Mưa mà 😅'],
    ['lan', 890, 'Thì chạy trong nhà, mười vòng cầu thang'],
    ['minh', 80, 'Ăn no quá, mai chạy bù nha', { likes: 1 }],
    ['minh', 18, undefined, { attachments: [medium('loi-nhan')] }],
  ]),
  solo('hoa', 0, [
    ['hoa', 400, 'Em nhớ bật xác thực hai lớp nha.'],
    ['lan', 395, 'Dạ em bật rồi, cảm ơn chị!'],
  ]),
  solo('thao', 100, [
    ['thao', 320, undefined, { attachments: pictures('ca-phe') }],
    ['thao', 318, 'Phin của bà ngoại pha ra vầy nè'],
    ['lan', 310, 'Nhìn thôi đã tỉnh ngủ'],
    ['lan', 302, 'Bài này nói đúng ý mình nè', { attachments: [{ type: 'feed', feedId: 'banh-mi' }] }],
    ['thao', 65, 'Thứ bảy 9 giờ nha, đừng trễ!'],
  ]),
  solo('linh', 0, [
    ['lan', 520, 'Ảnh săn mây đẹp quá!'],
    ['linh', 515, undefined, { attachments: [sticker('002', '7.png')] }],
    ['linh', 514, undefined, { attachments: [gif(3)] }],
  ]),
  solo('duc', 0, [
    ['duc', 760, 'Bạn có đèn đội đầu chưa?'],
    ['lan', 750, 'Chưa, để mình mượn anh trai'],
    ['duc', 744, 'Đọc cái này trước khi đi nha', { attachments: [link('xe-dem-da-lat')] }],
  ]),
  solo('phuong', 0, [
    ['phuong', 1010, 'Bạn ơi sách nấu ăn còn không?'],
    ['lan', 1005, 'Còn hai cuốn, bạn ghé lấy lúc nào cũng được.'],
    ['phuong', 1000, 'Cảm ơn bạn nhiều 🥰', { likes: 1 }],
  ]),
  solo('nam', 0, [
    ['nam', 1110, 'Mình lấy sách rồi nha, để ly trà đá trên bàn đó.'],
    ['lan', 1100, 'Haha, trà ngon lắm!'],
  ]),
  foodClub,
  hiking,
  pottery,
  solo('khanh', 2000, [['khanh', 150, 'Chào bạn, mình thấy ảnh Hội An của bạn, cho mình hỏi bạn chụp bằng máy gì vậy?']], true),
  solo('vy', 2000, [['vy', 430, 'Chị ơi, bé mèo của chị giống y mèo nhà em luôn!', { attachments: pictures('meo') }]], true),
  { ...lobby, asksForPhotos: 'nam' },
  room('sai-gon-24h', 'Sài Gòn 24h', 'sai-gon-dem', 40, ['khanh', 'lan', 'huy', 'bao'], 'Cầu Sài Gòn đã thông, chạy được rồi.'),
  room('ha-noi-pho', 'Hà Nội phố', 'pho', 65, ['trang', 'yen'], 'Sáng nay có gió mùa, ra đường nhớ áo khoác.'),
  room('bong-da', 'Bóng đá', 'bien', 90, ['long', 'huy', 'minh', 'tuan', 'duc'], 'Đội hình ra sân có rồi nè!'),
  room('am-nhac', 'Góc âm nhạc', 'ca-phe', 115, ['nhi', 'linh', 'vy'], 'Ai có bản hòa âm tối qua gửi mình với.'),
  room('tam-su-dem', 'Tâm sự đêm khuya', 'mua', 340, ['mai', 'ha', 'ngoc'], 'Khó ngủ thì vào đây ngồi chung cho vui.'),
  userRoom(
    'bao',
    'Ăn sập Sài Gòn',
    ['lan', 'phuong', 'khanh', 'vy'],
    ['bao', 35, 'Tối nay em phát trực tiếp ở chợ đêm, ai muốn xem món gì?'],
  ),
  userRoom('linh', 'Cầu lông Bình Thạnh', ['duc', 'vy'], ['linh', 140, 'Thứ năm sân số 2 nha mọi người.']),
  userRoom('thao', 'Góc thủ công của Thảo', ['ngoc', 'mai', 'trang'], ['thao', 610, undefined, { attachments: pictures('sen') }]),
];
