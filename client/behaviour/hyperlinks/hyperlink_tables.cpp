/*
 * Holds nothing but the registration of HyperlinkEventCfgLoader.
 */
#include "behaviour/hyperlinks/hyperlink_tables.h"

REGISTER(HyperlinkEventCfgLoader);
