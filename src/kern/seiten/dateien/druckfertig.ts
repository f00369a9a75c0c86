/** Paper shows only the pictures that have been loaded, also those far below the screen. */
export async function bilderDruckfertig(element: Element): Promise<void> {
  for (const bild of element.querySelectorAll('img')) {
    bild.loading = 'eager';
    await bild.decode().catch(() => {});
  }
}
