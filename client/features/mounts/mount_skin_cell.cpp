/*
 * Registers the cell that shows one look in the list.
 */
#include "features/mounts/mount_skin_cell.h"

REGISTER(MountSkinCell);
