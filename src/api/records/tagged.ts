/**
 * A case of one of the cloud's unions: the tag stands beside the fields of that case.
 *
 * Servers are newer than clients: a tag that isn't listed may arrive, so reading one always needs
 * a default.
 */
export interface Tagged<Tag extends string = string> {
  '.tag': Tag;
}
