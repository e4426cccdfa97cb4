/** The text on the clipboard, or "" without a permission that was already given: reading must never ask the user. */
export async function read(): Promise<string> {
  try {
    const permission = await navigator.permissions.query({ name: 'clipboard-read' as PermissionName });
    return permission.state === 'granted' ? await navigator.clipboard.readText() : '';
  } catch {
    return '';
  }
}

/** Browsers that keep a page from the clipboard may still copy what is selected. Gives whether they did. */
function copySelected(text: string): boolean {
  const field = document.createElement('textarea');
  const focused = document.activeElement;
  field.value = text;
  field.style.cssText = 'position:fixed;top:0;opacity:0';
  document.body.append(field);
  field.select();
  const isCopied = document.execCommand('copy');
  field.remove();
  if (focused instanceof HTMLElement) focused.focus();
  return isCopied;
}

/** Rejects when the browser lets nothing be copied. */
export async function write(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text);
  } catch (failure) {
    if (!copySelected(text)) throw failure;
  }
}
