import { HTTPException } from 'hono/http-exception'
import type { ContentfulStatusCode } from 'hono/utils/http-status'

/** Ends a request with the service's error body, from wherever it is called. */
export function refuse(status: ContentfulStatusCode, code: string, message: string): never {
  throw new HTTPException(status, { message, res: Response.json({ code, message }, { status }) })
}
