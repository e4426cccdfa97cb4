/*
 * Draws the avatar against a mocked picture component and checks the address and headers that
 * reach it. The mock records the props of the picture on screen in a shared object, which is
 * emptied again when the picture goes. One test goes through single sets of props; the other
 * redraws in the same place, where the state kept between draws decides the address.
 */
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import type { ImageProps } from 'platform/images';
import { setConfigs } from 'zelto-app-base/model/configs';
import { UserAvatar, type UserAvatarProps } from './UserAvatar';

/**
 * Calls of vi.mock are moved above the imports, so an ordinary constant would not exist yet when
 * the factories run; vi.hoisted makes this one early enough.
 */
const { shown } = vi.hoisted(() => ({ shown: { image: undefined as ImageProps | undefined } }));

vi.mock('platform/idle', () => ({ useSpareMoment: () => true }));
vi.mock('platform/images', async () => {
  const { useEffect } = await import('react');
  return {
    Image(props: ImageProps) {
      useEffect(() => {
        shown.image = props;
        return () => {
          shown.image = undefined;
        };
      }, [props]);
      return null;
    },
  };
});

setConfigs({ serviceUrl: 'https://api.vek.test', mediaBaseUrl: 'https://media.vek.test' });

const LAN = 'https://api.vek.test/user/lan/avatar?size=medium&t=1';
const TOKEN = { 'X-ACCESS-TOKEN': 'sesame' };

// An address counts as our own only with a slash right after the base, so the two hosts that
// merely begin like the service address get no header.
it.each<[UserAvatarProps, string | undefined, object | undefined]>([
  [{ userId: 'lan', changeKey: 1 }, LAN, TOKEN],
  [{ uri: 'https://media.vek.test/media/get/1', userId: 'lan' }, 'https://media.vek.test/media/get/1', TOKEN],
  [{ uri: 'https://elsewhere.test/lan.jpg' }, 'https://elsewhere.test/lan.jpg', undefined],
  [{ uri: 'https://api.vek.test.elsewhere.test/' }, 'https://api.vek.test.elsewhere.test/', undefined],
  [{ uri: 'https://api.vek.test@elsewhere.test/' }, 'https://api.vek.test@elsewhere.test/', undefined],
  [{ uri: 'content://media/1' }, undefined, undefined],
  [{}, undefined, undefined],
])('shows %j and sends the token only to our own servers', (props, uri, headers) => {
  newDrawing().draw(<UserAvatar token="sesame" {...props} />);
  expect(shown.image?.source?.uri).toBe(uri);
  expect(shown.image?.source?.headers).toEqual(headers);
});

it('shows a new picture at once, but does not reload it for another size', () => {
  const { draw } = newDrawing();
  const uri = 'https://elsewhere.test/minh.jpg';
  const address = (props: UserAvatarProps) => {
    draw(<UserAvatar {...props} />);
    return shown.image?.source?.uri;
  };
  expect(address({ userId: 'lan', changeKey: 1 })).toBe(LAN);
  // The key stays 'user lan 1', so the source made for size 42 is kept.
  expect(address({ userId: 'lan', changeKey: 1, size: 96 })).toBe(LAN);
  expect(address({ uri, userId: 'lan', changeKey: 1 })).toBe(uri);
  expect(address({ userId: 'lan', changeKey: 1 })).toBe(LAN);
  expect(address({ userId: 'lan', changeKey: 2 })).toBe(LAN.replace('t=1', 't=2'));
  expect(address({})).toBeUndefined();
});
