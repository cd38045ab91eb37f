/*
 * Registers the loader that FindLink asks for its rows.
 */
#include "tables/hyperlinks.h"

REGISTER(HyperlinkEventCfgLoader);
