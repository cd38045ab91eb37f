#pragma once  // To know which books and dialogs are open: OpenBooks, as OutOfSight takes them
#include "ui/panels/out_of_sight.h"

OutOfSight::Panels OpenBooks();
