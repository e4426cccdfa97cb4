/** The text on the clipboard, or "" without a permission that was already given: reading must never ask the user. */
export async function read(): Promise<string> {
  try {
    const permission = await navigator.permissions.query({ name: 'clipboard-read' as PermissionName });
    return permission.state === 'granted' ? await navigator.clipboard.readText() : '';
  } catch {
    return '';
  }
}

/** Pages without encryption have no clipboard of their own, but may still copy what is selected. */
function copySelected(text: string): void {
  const field = document.createElement('textarea');
  const focused = document.activeElement;
  field.value = text;
  field.style.cssText = 'position:fixed;top:0;opacity:0';
  document.body.append(field);
  field.select();
  document.execCommand('copy');
  field.remove();
  if (focused instanceof HTMLElement) focused.focus();
}

export async function write(text: string): Promise<void> {
  if (navigator.clipboard) await navigator.clipboard.writeText(text);
  else copySelected(text);
}
