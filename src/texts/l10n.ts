/** Every text that the app shows: a fixed one is a text, one with gaps a function of what fills them. */
export * as S from './all_texts'
