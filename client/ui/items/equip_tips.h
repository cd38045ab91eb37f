#pragma once  // To show all that there is to say about a piece of equipment: EquipTips, the part equip_tips; its texts alone: DescribeEquip
#include <array>

#include "net/net_object.h"
#include "ui/widgets/widget_of.h"

// All that there is to say about a piece of equipment, a text for each subject. What there is nothing to say about is
// empty.
struct EquipTexts {
  std::string name;  // with the name of its suit, and in its colour
  std::string kind;  // and its rank
  std::string prof;  // for whom it is
  std::string strength;  // "+12", the level of its place
  std::array<std::string, 3> needs;  // two properties and a level that its owner must have
  std::string passive;
  std::string basics;  // what it gives, line by line
  std::string grade, power;
  std::string legendTitle, legend;  // what it has by luck, or may have
  struct Gem {
    bool isThere = false;  // the place
    std::string name, props;
  };
  std::array<Gem, 4> gems;  // the last one is for VIPs
  bool hasGems = false;
  std::string suit;
  std::vector<std::pair<std::string, std::string>> washed;  // "Attack", "+12"; empty until it is rolled
  std::string warehouse;  // what the guild asks for it
};

// What is known of the piece: its kind alone, this very one, or its kind and a description of one in XML.
enum Equip_ID_Or_Net { Only_ID = -1, Only_Net = 1, Both = 2 };

struct EquipShown {
  Ref<NetObject> piece;  // of a kind alone: one that nobody has
  bool isWorn = false;  // by the player
  Equip_ID_Or_Net mode = Only_Net;
  std::string xml = {};  // "<Table><Row ID="1" Rec="legend_rec" Value="4,10120"/></Table>"
  Ref<NetObject> owner = {};  // another player
  int warehouseScore = -1;  // below 0: it doesn't lie there
  bool ofSuit = false;
};
EquipTexts DescribeEquip(const EquipShown& shown);

// A card, the part "equip_tips": the picture of a piece, all those texts, and buttons.
class EquipTips : public Component {
 public:
  void InitEquip(const EquipShown& shown);
  void InitBtnList(const std::vector<std::string>& captions);  // the first buttons of its row

 private:
  void OnDisable() override;
};
