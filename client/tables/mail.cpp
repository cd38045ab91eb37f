/*
 * Registers the loader of the letters and their prizes.
 */
#include "tables/mail.h"

REGISTER(MailMainCfgLoader);
