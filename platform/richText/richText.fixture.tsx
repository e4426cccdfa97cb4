// A field that grows with its text, above a text area for comparison.
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { clearText, type RichTextChange, RNTRichTextInput, type RichTextCommands } from '.';

/**
 * Scripts run in the page drive the field and read its output through this global, which is set
 * once the field is mounted.
 */
declare global {
  var richText: {
    field: RichTextCommands;
    changes: RichTextChange[];
    events: string[];
    clear(): void;
    limit(height: number): void;
  };
}
/**
 * Lives outside the component, so the entries survive renders and each new `richText` object
 * refers to the same array.
 */
const changes: RichTextChange[] = [];
const events: string[] = [];

function Page() {
  // Undefined until the field first reports its size; until then the box takes its natural height.
  const [height, setHeight] = useState<number>();
  // `limit` is the state setter itself, so `richText.limit(60)` draws the field again with a
  // `maxHeight` of 60.
  const [maxHeight, limit] = useState(100);
  return (
    <View style={{ width: 300 }}>
      <View style={{ height }} testID="box">
        <RNTRichTextInput
          ref={(field) => {
            // This callback is new on each render, so React calls the old one with null and then
            // this one with the commands.
            const clear = () => clearText(field?.getNodeHandler() ?? null);
            if (field) globalThis.richText = { field, changes, events, clear, limit };
          }}
          testID="field"
          placeholder="Viết bình luận"
          maxLength={38}
          overLimitColor="pink"
          hashTagColor="lightblue"
          style={{ flex: 1, minHeight: 37, maxHeight, fontSize: 16 }}
          onChangeText={(change) => changes.push(change)}
          onContentSizeChange={({ contentSize }) => setHeight(contentSize.height)}
          onFocus={() => events.push('focus')}
          onBlur={() => events.push('blur')}
        />
      </View>
      <textarea data-testid="area" style={{ font: '16px System', height: 400 }} />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(<Page />);
