const OTHER_INPUTS = ['button', 'checkbox', 'color', 'file', 'image', 'radio', 'range', 'reset', 'submit'];

/** Whether the element does something with the characters that are typed into it. */
export function isTextField(element: Element | null | undefined): boolean {
  if (element instanceof HTMLInputElement) return !element.readOnly && !OTHER_INPUTS.includes(element.type);
  if (element instanceof HTMLTextAreaElement) return !element.readOnly;
  return (
    element instanceof HTMLSelectElement || (element instanceof HTMLElement && element.isContentEditable)
  );
}
