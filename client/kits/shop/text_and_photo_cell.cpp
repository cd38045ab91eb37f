/*
 * Registers the cell class, which has widgets but no code.
 */
#include "kits/shop/text_and_photo_cell.h"

REGISTER(ExchangesTextAndPhotoCell);
