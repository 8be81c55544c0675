/** No sentence ends within "12.4%", nor after "i.e." and "vs.": half a figure would be another one. */
export const betweenSentences =
  /(?<=[.!?]["”’)]?)(?<!(?<!\p{L})(?:\p{L}|[Vv]s|ca|approx|incl|excl|max|min|[Nn]os?|Nr|Dr|Mrs?|Ms|Prof|St)\.)\s+(?![\s\p{Ll}])|(?<=[。！？])/u;
