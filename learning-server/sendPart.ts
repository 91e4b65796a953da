import type { FastifyReply, FastifyRequest } from 'fastify';

/** Sends a file, or the part that was asked for: players move only within files that can be had in parts. */
export function sendPart(request: FastifyRequest, reply: FastifyReply, file: Uint8Array): FastifyReply {
  reply.header('accept-ranges', 'bytes');
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(request.headers.range ?? '') ?? [];
  if (first === undefined) return reply.send(file);

  const start = Number(first);
  const end = Math.min(last ? Number(last) : Infinity, file.length - 1);
  if (start > end) return reply.code(416).header('content-range', `bytes */${file.length}`).send();
  return reply
    .code(206)
    .header('content-range', `bytes ${start}-${end}/${file.length}`)
    .send(file.subarray(start, end + 1));
}
