const BGCOLOR = '#eaebed';
const TEXTCOLOR = '#616873';

/** Two initials on a square, as the text of an SVG file. It brings no font: the device's own draws them. */
export function letterPicture(initials: string): string {
  const letters = [...initials].slice(0, 2).join('').toUpperCase();
  const text = letters.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32"><rect width="32" height="32" fill="${BGCOLOR}"/>` +
    `<text x="50%" y="22" text-anchor="middle" font-family="Roboto, system-ui, sans-serif" font-size="16" fill="${TEXTCOLOR}">${text}</text></svg>`
  );
}
