#pragma once
#include "login/platform/channel_records.h"

SDKRoleInfo MakeRoleReport();  // of the main player, created now
