import { Capacitor } from '@capacitor/core';
import type { jsPDF } from 'jspdf';

/** A phone's web view saves no download: there the file is written and handed over to another app. */
export async function savePdf(pdf: jsPDF, name: string): Promise<void> {
  if (!Capacitor.isNativePlatform()) return void pdf.save(name);
  const [{ Directory, Filesystem }, { Share }] = await Promise.all([
    import('@capacitor/filesystem'),
    import('@capacitor/share'),
  ]);
  const { uri } = await Filesystem.writeFile({
    path: name,
    data: btoa(pdf.output()),
    directory: Directory.Cache,
  });
  await Share.share({ files: [uri] }).catch((failure: unknown) => {
    // closing the sheet is reported as a failure
    if (!(failure instanceof Error && /cancel/i.test(failure.message))) throw failure;
  });
}
