import { getp } from '#mesh/services.ts';

/** The section keeps its items, and no longer follows its folder. There is no way back. */
export async function stopSectionFolderSync(shareId: string, sectionId: string): Promise<void> {
  const argument = { stack_id: shareId, section_id: sectionId };
  await getp('hvk-api').callApiV2('stacksStopStackSectionFolderSync', argument);
}
