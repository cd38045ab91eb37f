#pragma once
// Includes everything that panels commonly need.
#include "core/config/loader_of.h"
#include "core/texts/numbers.h"
#include "ui/panels/panel_manager.h"
