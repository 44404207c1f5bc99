/** The build hands a stylesheet to whoever imports it as its text. */
declare module '*.css' {
  const text: string;
  export default text;
}
