/** Takes a list that must name all of these, in an order of its own. The compiler says which one it lacks. */
export const everyOf =
  <All extends string>() =>
  <const Listed extends readonly All[]>(
    list: Listed & Readonly<Record<Exclude<All, Listed[number]>, 'forgotten'>>,
  ): Listed =>
    list;
