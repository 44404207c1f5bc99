/** The methods that a text like "getName() value; load(IChartHistoryRequest)" tells of. */
type MethodsIn<
  Text extends string,
  Found extends string = never,
> = Text extends `${infer Name}(${string})${infer Rest}`
  ? MethodsIn<Rest extends `${string};${infer Next}` ? Next : '', Found | Trimmed<Name>>
  : Found;
type Trimmed<Text extends string> = Text extends `${' ' | '\n'}${infer Rest}` ? Trimmed<Rest> : Text;

type Difference<One, Other> = Exclude<One, Other> | Exclude<Other, One>;

/** Takes a text that tells of exactly these methods, or names the others in its type error. */
export const namesLike =
  <Names extends string>() =>
  <const Text extends string>(
    text: [Difference<Names, MethodsIn<Text>>] extends [never]
      ? Text
      : { differs: Difference<Names, MethodsIn<Text>> },
  ): string =>
    text as string;
