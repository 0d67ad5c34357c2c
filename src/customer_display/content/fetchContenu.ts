import { askBackOffice } from '../../cloud/client/askBackOffice';
import { getAuthHeaders } from '../../cloud/client/deviceToken';
import type { CustomerDisplayBoContent } from './CustomerDisplayBoContent';
import { parseContenuDistant } from './parseContenuDistant';

type Answer = { readonly status: number; readonly contenu: CustomerDisplayBoContent | null };

/** What the back office has guests see now; fails when it can't be reached. */
export async function fetchContenu(): Promise<Answer> {
  const { status, ok, body } = await askBackOffice('/api/quillora-device/customer-display-content', {
    headers: { ...(await getAuthHeaders()), 'Cache-Control': 'no-store' },
  });
  return { status, contenu: ok ? parseContenuDistant(body) : null };
}
