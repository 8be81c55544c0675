const largeCompanies: readonly string[] = ['100-249', '250-1000', '1000+'];

/** Names of the apps that a newcomer is offered first. Large companies have their files elsewhere. */
export function appsForCompanySize(size: string | undefined): readonly string[] {
  return largeCompanies.includes(size ?? '')
    ? ['Gmail', 'Microsoft Outlook']
    : ['Google Drive', 'Microsoft 365'];
}
