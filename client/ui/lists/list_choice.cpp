/*
 * Registers ListChoice, which does nothing but hold two functions set by others.
 */
#include "ui/lists/list_choice.h"

REGISTER(ListChoice);
