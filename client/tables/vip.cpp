/*
 * Loads the VIP tables and turns their numbered columns into containers that can be looked up by
 * level. VipCfgLoader fills three containers from three tables, while VipLimitCfgLoader keeps one
 * list of limits in each row.
 */
#include "tables/vip.h"

REGISTER(InvestCfgLoader);
REGISTER(VipCfgLoader);
REGISTER(VipGiftCfgLoader);
REGISTER(VipLimitCfgLoader);

void VipCfgLoader::OnLoad() {
  ReadBinary<VipPrivilegeCfg>("vip_cfg", {this, &VipCfgLoader::ReadPrivilege});
  ReadBinary<VipLevelCfg>("vip_level_cfg", {this, &VipCfgLoader::ReadLevel});
  ReadBinary<VipCardCfg>("vip_card_cfg", {this, &VipCfgLoader::ReadCard});
}
void VipCfgLoader::ReadPrivilege(VipPrivilegeCfg& row) {
  int level = 0;
  // `level` is raised before each use, so the order of this list decides the keys: VIP1 gets key
  // 1.
  for (auto* value :
      {&row.VIP1, &row.VIP2, &row.VIP3, &row.VIP4, &row.VIP5, &row.VIP6, &row.VIP7, &row.VIP8, &row.VIP9})
    row.Privileges[++level] = *value;
  level = 0;
  for (int flag :
      {row.VIP1_1, row.VIP2_1, row.VIP3_1, row.VIP4_1, row.VIP5_1, row.VIP6_1, row.VIP7_1, row.VIP8_1, row.VIP9_1})
    row.PrivilegeShowFlag[++level] = std::max(flag, -1);
  Privileges_.push_back(std::move(row));
}
const std::deque<VipPrivilegeCfg>& VipCfgLoader::GetAllPrivileges() const {
  // Static, so that the returned reference stays valid after the call.
  static const std::deque<VipPrivilegeCfg> none;
  return TableGate::IsOpen() ? Privileges_ : none;
}
Row<VipCardCfg> VipCfgLoader::GetCardInfo(int card) const {
  Row<VipCardCfg> row = CardInfos_.Find(card);
  // The null row is still returned after logging, so callers have to check it.
  if (!row) LogError("无法读取VIP卡信息");
  return row;
}

void VipLimitCfgLoader::ReadRow(VipLimitCfg& row) {
  // VIP0 comes first, so the index is the VIP level. The list is filled before the base class gets
  // the row.
  row.VipLimt = {row.VIP0, row.VIP1, row.VIP2, row.VIP3, row.VIP4, row.VIP5, row.VIP6, row.VIP7, row.VIP8, row.VIP9,
      row.VIP10, row.VIP11, row.VIP12, row.VIP13, row.VIP14, row.VIP15};
  LoaderOf::ReadRow(row);
}
int VipLimitCfgLoader::GetLimitCount(int id, int vipLevel) const {
  Row<VipLimitCfg> row = GetConfig(id);
  return row && vipLevel >= 0 && vipLevel < int(row->VipLimt.size()) ? row->VipLimt[vipLevel] : 0;
}
int VipLimitCfgLoader::GetNextVIPLevel(int id, int vipLevel) const {
  Row<VipLimitCfg> row = GetConfig(id);
  if (!row || vipLevel < 0) return 0;
  // Levels with an equal limit are passed over: with limits 1, 1, 3 the answer for level 0 is 2.
  for (int level = vipLevel + 1; level < int(row->VipLimt.size()); ++level)
    if (row->VipLimt[level] > row->VipLimt[vipLevel]) return level;
  return 0;
}
