#include "hud/chat/chat_view.h"

#include "platform/widgets/layout.h"
#include "ui/widgets/shortcuts.h"

REGISTER(ChatView);

void ChatView::Resume(int count) {
  MessageControl::Resume(count);
  while (AddOlder()) {}
  SetActive(loadingContent, false);
  if (!rect || !rect->content) return;
  Layouts::Now(rect->content->node);
  ToEnd();
}
