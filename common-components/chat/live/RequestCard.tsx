/*
 * Draws a person's request with one or two buttons, and a line of result text once an answer has
 * arrived. Cards for single kinds of request supply the texts and the answer callback, while the
 * busy and answered state lives here. A press runs send, which waits for the callback and records
 * the outcome with the time of the request. Rendering compares that time with the current prop, so
 * a repeated request needs no reset.
 */
import { useState, type ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { BUTTON_ROW, ROW_BUTTON } from 'common-components/buttons/buttonRow';
import { ContactRow } from 'common-components/people/ContactRow';
import {
  PRIMARY,
  PRIMARY_DARK,
  TEXT_BLACK_HINT_DISABLE,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import { MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { animateNextLayout } from 'platform/layout';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { commonLabels } from 'zelto-app-base/strings/common';

export interface RequestCardProps {
  /** The person who asks. */
  owner: string;
  /** Id of the message and of the request. */
  messageId: string;
  /** Time of the request. A repeated request needs a new answer. */
  createdTimeMs?: number;
  /** If given, the person can be pressed. */
  onPress?(userId: string): void;
  style?: StyleProp<ViewStyle>;
}

/**
 * The width is computed once, when the module loads: a screen 390 wide gives a minimum of 260.
 */
export const cardStyles = StyleSheet.create({
  card: { gap: MARGIN_V, minWidth: (2 / 3) * DeviceInfo.screenWidth },
  name: { ...FLATTEN_STYLES.body2Text, color: TEXT_BLACK_PRIMARY },
  text: { ...FLATTEN_STYLES.body2Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});

interface AnswerableProps extends RequestCardProps {
  question: string;
  accepted: string;
  /** Text after declining. Without it there is no button to decline. */
  skipped?: string;
  /** Resolves to whether the answer has arrived. */
  answer(isAccepted: boolean): Promise<boolean | undefined> | undefined;
}

/** A person's request with buttons to answer. They stay until an answer has arrived. */
export function RequestCard({ owner, createdTimeMs, onPress, style, question, accepted, skipped, answer }: AnswerableProps) {
  const [isBusy, setBusy] = useState(false);
  const [answered, setAnswered] = useState<{ time?: number; isAccepted: boolean }>();

  // Gets true or false from the data prop of the pressed button. Both buttons are disabled while
  // it waits, so a second press can't send another answer meanwhile.
  async function send(isAccepted: boolean) {
    setBusy(true);
    const hasArrived = await answer(isAccepted);
    // Has to come before the state changes, since it applies to the layout that they cause.
    animateNextLayout();
    setBusy(false);
    // A result of false or undefined leaves the question and enables the buttons again.
    // createdTimeMs is the value from the render that was pressed, so an answer to an older
    // request doesn't count for one repeated meanwhile.
    if (hasArrived) setAnswered({ time: createdTimeMs, isAccepted });
  }

  let text: ReactNode = question;
  // Answered at time 1 and drawn with time 2 gives false, so the question returns. Without the
  // check for undefined, a card that has no time would count as answered from the start.
  const isAnswered = answered !== undefined && answered.time === createdTimeMs;
  if (isAnswered) text = answered.isAccepted ? accepted : skipped;
  return (
    <View style={[cardStyles.card, style]}>
      <ContactRow id={owner} avatarSize={28} nameStyle={cardStyles.name} disabled={!onPress} onPress={onPress} />
      <Text style={cardStyles.text} aria-live="polite">
        {text}
      </Text>
      {isAnswered ? null : (
        <View style={BUTTON_ROW}>
          {skipped ? (
            <BorderedButton
              text={commonLabels.skip}
              textColor={TEXT_BLACK_SECONDARY}
              borderColor={TEXT_BLACK_HINT_DISABLE}
              textStyle={styles.buttonText}
              style={ROW_BUTTON}
              disabled={isBusy}
              data={false}
              onPress={send}
            />
          ) : null}
          <BorderedButton
            text={commonLabels.accept}
            textColor="white"
            backgroundColor={PRIMARY}
            borderColor={PRIMARY_DARK}
            textStyle={styles.buttonText}
            style={ROW_BUTTON}
            disabled={isBusy}
            data
            onPress={send}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  buttonText: { fontSize: 12 },
});
