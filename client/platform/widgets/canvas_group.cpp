/*
 * Registers the two components; their code is in the header.
 */
#include "platform/widgets/canvas_group.h"

REGISTER(CanvasGroup);
REGISTER(RectMask);
