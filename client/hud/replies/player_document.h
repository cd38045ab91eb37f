#pragma once
#include <string>

#include "entity/registry/npc_info.h"

// The server's XML description of another player. Missing parts stay empty. A text that can't be read is logged.
//
//   <object>
//     <PlayerInfo><PropInfo Name="Li" Level="30"/>
//       <TableInfo><title_rec><row a="101" b="0"/></title_rec></TableInfo></PlayerInfo>
//     <EquipInfo><item ConfigID="20110201"><PropInfo .../></item></EquipInfo>
//   </object>
struct PlayerDocument : Object {
  explicit PlayerDocument(const std::string& text);
  npc_info info;
};
