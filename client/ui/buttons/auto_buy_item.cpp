#include "ui/buttons/auto_buy_item.h"

REGISTER(AutoBuyItem);

void AutoBuyItem::StateChanged() {
  if (m_objState && (State == 0 || State == 1)) m_objState->SetActive(State == 1);
}
