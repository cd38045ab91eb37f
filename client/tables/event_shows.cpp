/*
 * Registers the table that maps each panel to its events.
 */
#include "tables/event_shows.h"

REGISTER(CommonEventShowLoader);
