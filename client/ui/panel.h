#pragma once
// All that the panels of features use.
#include "core/config/loader_of.h"
#include "core/texts/numbers.h"
#include "ui/panels/panel_manager.h"
