/*
 * Turns the XML of a player into lookups, properties by name and tables by record name, in the
 * same way for the player and for each piece of equipment.
 */
#include "hud/replies/player_document.h"

#include <pugixml.hpp>

#include "base/log.h"

static void Read(pugi::xml_node element, object_info& info) {
  for (auto property : element.child("PropInfo").attributes()) info.propDic[property.name()] = property.value();
  for (auto record : element.child("TableInfo").children()) {
    auto& rows = info.recDic[record.name()];
    for (auto row : record.children()) {
      auto& values = rows.emplace_back();
      // Only the order of the attributes survives, not their names: a="101" b="0" becomes "101",
      // "0".
      for (auto value : row.attributes()) values.push_back(value.value());
    }
  }
}

PlayerDocument::PlayerDocument(const std::string& text) {
  pugi::xml_document document;
  if (auto result = document.load_string(text.c_str()); !result)
    LogWarning(std::string("the description of a player: ") + result.description());
  for (auto part : document.child("object").children()) {
    const std::string_view name = part.name();
    if (name == "PlayerInfo") Read(part, info.playerInfo);
    // A piece without a ConfigID is skipped, and two pieces with the same ID share one entry.
    if (name == "EquipInfo")
      for (auto piece : part.children())
        if (const std::string id = piece.attribute("ConfigID").value(); !id.empty()) Read(piece, info.equipInfo[id]);
  }
}
