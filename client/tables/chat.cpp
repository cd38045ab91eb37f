/*
 * Loads the chat tables and draws random tips. ReadRow copies each message of type 0 into a pool.
 * RandomGet moves drawn tips to a second pool and swaps the two when the first runs out.
 */
#include "tables/chat.h"

#include <random>

#include "base/log.h"
#include "core/texts/language.h"
#include "platform/device/frame_time.h"

REGISTER(ChatChannelCfgLoader);
REGISTER(FaceCfgLoader);
REGISTER(SysMsgCfgLoader);

std::vector<Row<FaceCfg>> FaceCfgLoader::GetDataList() const {
  std::vector<Row<FaceCfg>> faces;
  for (auto& [id, row] : GetData()) faces.push_back(&row);
  return faces;
}

void SysMsgCfgLoader::ReadRow(SysMsgCfg& row) {
  if (row.position < 1) row.position = 9;
  // Tested before the tip is copied, so a repeated key can't enter the pool.
  if (GetConfig(row.langage)) throw DuplicateKey();
  if (row.Type == 0) clientShowedMsg_.push_back(row);
  LoaderOf::ReadRow(row);
}
Row<SysMsgCfg> SysMsgCfgLoader::GetCfg(const std::string& key) const {
  auto row = GetConfig(key);
  if (!row) LogInfo("系统提示配置中无此中文包" + key);
  return row;
}

std::string SysMsgCfgLoader::RandomGet(int& channel) {
  if (clientShowedMsg_.empty()) std::swap(clientShowedMsg_, hasShowedMsg_);
  // Still empty after the swap means that there are no tips; channel is left unset.
  if (clientShowedMsg_.empty()) return "";
  static std::minstd_rand random{FrameTime::NewSeed()};
  auto chosen =
      clientShowedMsg_.begin() + std::uniform_int_distribution<long>(0, long(clientShowedMsg_.size()) - 1)(random);
  channel = chosen->position;
  hasShowedMsg_.push_back(*chosen);
  clientShowedMsg_.erase(chosen);
  // erase has invalidated chosen, so the text comes from the copy.
  return GameItemUtil::GetLanguage(hasShowedMsg_.back().langage);
}
