/**
 * The text on the clipboard. Returns "" unless the permission was granted before, since reading must never ask the
 * user.
 */
export async function read(): Promise<string> {
  try {
    const permission = await navigator.permissions.query({ name: 'clipboard-read' as PermissionName });
    return permission.state === 'granted' ? await navigator.clipboard.readText() : '';
  } catch {
    return '';
  }
}

/** Browsers that deny access to the clipboard may still copy the selection. Returns whether that worked. */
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

/** Rejects if the browser doesn't allow copying. */
export async function write(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text);
  } catch (failure) {
    if (!copySelected(text)) throw failure;
  }
}
