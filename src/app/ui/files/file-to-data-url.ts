/** The file's media type and content as one address; empty when it can't be read. */
export function fileToDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve) => {
    const reader = new FileReader();
    reader.onloadend = () => resolve((reader.result as string | null) ?? '');
    reader.readAsDataURL(file);
  });
}
