/*
 * Puts the sign-in card on a home card page of its own.
 */
import { LoginCard } from 'zelto-app-base/login/LoginCard';
import { CardPage, type HomeCardProps } from './CardPage';

export function LoginCardPage({ style }: HomeCardProps) {
  return (
    <CardPage style={style}>
      <LoginCard />
    </CardPage>
  );
}
