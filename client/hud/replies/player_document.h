#pragma once
#include <string>

#include "entity/registry/npc_info.h"

// The server describes another player in an XML document. What is missing in it stays empty; one that cannot be read
// is told in the log.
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
