/*
 * Copies the pattern below its own node as soon as the component is created; without a pattern it
 * does nothing.
 */
#include "platform/assets/template_copy.h"

REGISTER(TemplateCopy);

void TemplateCopy::OnCreate() {
  if (pattern) pattern->Copy(node);
}
