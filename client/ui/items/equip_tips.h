#pragma once  // To show all facts about a piece of equipment: EquipTips, the part equip_tips
// To get only the texts: DescribeEquip
#include <array>

#include "net/net_object.h"
#include "ui/widgets/widget_of.h"

// All texts about a piece of equipment. A text is empty if there is nothing to say.
struct EquipTexts {
  std::string name;  // includes the name of its suit; in the colour of its quality
  std::string kind;  // its kind and rank
  std::string prof;  // the profession that can wear it
  std::string strength;  // "+12", the level of its slot
  std::array<std::string, 3> needs;  // what the wearer needs: two properties and a level
  std::string passive;
  std::string basics;  // the properties that it gives, one a line
  std::string grade, power;
  std::string legendTitle, legend;  // the random properties that it has, or may get
  struct Gem {
    bool isThere = false;  // the piece has this socket
    std::string name, props;
  };
  std::array<Gem, 4> gems;  // the last one is for VIPs
  bool hasGems = false;
  std::string suit;
  std::vector<std::pair<std::string, std::string>> washed;  // "Attack", "+12"; empty until the player has rolled them
  std::string warehouse;  // its price in the guild's warehouse
};

// What the caller knows about the piece: only its ID, the object itself, or its ID and a description in XML.
enum Equip_ID_Or_Net { Only_ID = -1, Only_Net = 1, Both = 2 };

struct EquipShown {
  Ref<NetObject> piece;  // if only the kind is known, an object that belongs to nobody
  bool isWorn = false;  // the player wears it
  Equip_ID_Or_Net mode = Only_Net;
  std::string xml = {};  // "<Table><Row ID="1" Rec="legend_rec" Value="4,10120"/></Table>"
  Ref<NetObject> owner = {};  // set if it belongs to another player
  int warehouseScore = -1;  // the player's points for the guild's warehouse; below 0: the piece isn't in it
  bool ofSuit = false;
};
EquipTexts DescribeEquip(const EquipShown& shown);

// A card, the part "equip_tips": the picture of a piece, all its texts, and buttons.
class EquipTips : public Component {
 public:
  void InitEquip(const EquipShown& shown);
  void InitBtnList(const std::vector<std::string>& captions);  // sets the first buttons of its row

 private:
  void OnDisable() override;
};
