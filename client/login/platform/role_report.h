#pragma once
#include "login/platform/channel_records.h"

SDKRoleInfo MakeRoleReport();  // about the main player, at this moment
