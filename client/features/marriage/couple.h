#pragma once  // To know whom the player is married to and since when, how far a heart lock is, how long a treasure box lasts: Couple
#include <string>

#include "net/net_object_manager.h"
#include "records/friends.h"
#include "ui/widgets/shortcuts.h"

class RenderObject;
class RenderRotation;

// The player and whom he is married to, as the server has them in his properties and among his friends.
namespace Couple {
enum Sex { Woman = 0, Man = 1 };

int Own(const char* property);  // Own("love_lock")
int64_t PartnerId();  // 0: he has none
inline bool IsMarried() { return PartnerId() > 0; }
FoundRow<Friends> Partner();  // none either while that one is no friend
int SexOf(const Friends& who);
inline void ShowSex(WidgetOf<SImage> photo, int sex) { SetPhoto(photo, Format("icon_role_{0}", {sex + 1})); }

int DaysMarried(double day);  // whole ones since that day; 0 for what can't be
// of "lovebox_day", his own, or "lover_lb_day", which he has given; 0: there is none
int DaysLeft(const char* box);
std::string LockText(int level);  // "Stage 3, 4 flowers"

// A photo is as large as suits what it shows: a figure, his partner in wedding clothes, or the outline of somebody who
// is still to come.
void ShowFigure(const Ref<RenderRotation>& photo, const Ref<RenderObject>& figure);
void ShowPartner(const Ref<RenderRotation>& photo, const std::string& panel, int roleKey, int sex);
void ShowOutline(const Ref<RenderRotation>& photo, int sex);
}  // namespace Couple
