/** Learners know the service by one name only, whatever the server calls it. */
export function nameDubbingService(text: string): string {
  return text.replace(/ai\s*配音/gi, '系统配音');
}
