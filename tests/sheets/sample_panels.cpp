#include "platform/text/input_field.h"
#include "platform/widgets/toggle.h"
#include "tests/sheets/samples.h"

// Panels as the game's features declare them, without a sheet.

#define PANEL(Name)                                   \
  class Name : public SamplePanel<Name##Manifest> {}; \
  REGISTER(Name)
#define CELL(Name)                                   \
  class Name : public SampleCell<Name##Manifest> {}; \
  REGISTER(Name)

// ---- a bag

struct SatchelCellManifest {
  WIDGET(SImage, photo);
  WIDGET(SImage, photobg);
  WIDGET(SImage, photobj);
  WIDGET(Text, itemval);
  WIDGET(Rect, star);
  WIDGET(Rect, discrepancy);
  WIDGET(Rect, rise);
  WIDGET(Rect, fall);
  WIDGET(Text, equipJieNum);
};
CELL(SatchelCell);
struct SatchelPanelManifest {
  WIDGET(TriggerListener, m_sell);
  WIDGET(TriggerListener, m_resolve);
  WIDGET(TriggerListener, wareHouseBtn);
  WIDGET(Text, silverCoinText);
  WIDGET(Text, count, "num/num_value");
  WIDGET(TriggerListener, seiri, "seiri");
  WIDGET(LoopVerticalScrollView, list, SatchelCell, "VerticalScrollView");
};
PANEL(SatchelPanel);

// ---- companies to join

struct CompanyCellManifest {
  WIDGET(Rect, select);
  WIDGET(Text, ranking_Value);
  WIDGET(Text, name);
  WIDGET(Text, roleName);
  WIDGET(Text, level);
  WIDGET(Text, quantity);
  WIDGET(Text, grade);
  WIDGET(Rect, bg_tra);
};
CELL(CompanyCell);
struct CompaniesPanelManifest {
  WIDGET(Text, text);
  WIDGET(TriggerListener, m_entryButton);
  WIDGET(TriggerListener, m_exitButton);
  WIDGET(TriggerListener, m_onekeyButton);
  WIDGET(TriggerListener, m_foundButton);
  WIDGET(Rect, m_guildList);
  WIDGET(LoopVerticalScrollView, m_guildListLVSV, CompanyCell);
  WIDGET(InputField, inputRoleName);
};
PANEL(CompaniesPanel);

// ---- tips about an item

struct WareTipsPanelManifest {
  WIDGET(Text, item_name);
  WIDGET(SImage, item_icon);
  WIDGET(SImage, item_frame);
  WIDGET(SImage, item_bg);
  WIDGET(Text, item_level);
  WIDGET(Text, item_type);
  WIDGET(Text, item_tips_1);
  WIDGET(Text, item_tips_2);
  WIDGET(Text, propName);
  WIDGET(Text, prop);
  WIDGET(Rect, mask);
  WIDGET(Rect, btns);
  WIDGET(TriggerListener, m_btnUse);
  WIDGET(TriggerListener, m_btnResolve);
  WIDGET(TriggerListener, m_btnPuton);
  WIDGET(TriggerListener, m_btnUpgrade);
  WIDGET(TriggerListener, m_btnExit);
  WIDGET(Text, warehouseScoreText);
};
PANEL(WareTipsPanel);

// ---- chat

struct TalkLineCellManifest {
  WIDGET(SImage, channelIcon);
  WIDGET(Text, speakerName);
  WIDGET(Text, content);
};
CELL(TalkLineCell);
struct ParleyPanelManifest {
  WIDGET(TriggerListener, worldTab);
  WIDGET(TriggerListener, guildTab);
  WIDGET(TriggerListener, teamTab);
  WIDGET(TriggerListener, mailTab);
  WIDGET(LoopVerticalScrollView, chatView, TalkLineCell);
  WIDGET(InputField, input);
  WIDGET(TriggerListener, faceBtn);
  WIDGET(TriggerListener, sendbtn);
  WIDGET(TriggerListener, closebtn);
};
PANEL(ParleyPanel);

// ---- strengthening an item

struct TemperCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Rect, select);
};
CELL(TemperCell);
struct TemperPanelManifest {
  WIDGET(LoopVerticalScrollView, scrollview, TemperCell);
  WIDGET(SImage, nowImg);
  WIDGET(SImage, nowFrame);
  WIDGET(SImage, nowBg);
  WIDGET(SImage, previewImg);
  WIDGET(SImage, previewFrame);
  WIDGET(SImage, previewBg);
  WIDGET(Rect, previewStar);
  WIDGET(Slider, slider);
  WIDGET(Text, exp);
  WIDGET(Text, demandValue);
  WIDGET(Text, nowValue);
  WIDGET(Text, curLevel);
  WIDGET(Text, nextLevel);
  WIDGET(Rect, max);
  WIDGET(TriggerListener, intensifyButton);
  WIDGET(TriggerListener, automaticButton);
  WIDGET(TriggerListener, m_helpButton);
  WIDGET(Rect, effect);
};
PANEL(TemperPanel);

// ---- choosing a server

struct RealmCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, note);
  WIDGET(Image, state);
};
CELL(RealmCell);
struct RealmTabCellManifest {
  WIDGET(Text, label);
  WIDGET(Rect, select);
};
CELL(RealmTabCell);
struct GatewayPanelManifest {
  WIDGET(InputField, m_account);
  WIDGET(InputField, m_password);
  WIDGET(TriggerListener, m_loginbtn);
  WIDGET(TriggerListener, m_enterGame);
  WIDGET(TriggerListener, m_chooseServer);
  WIDGET(TriggerListener, m_AccountBtn);
  WIDGET(TriggerListener, m_Esc);
  WIDGET(Text, m_servername);
  WIDGET(Text, AppVersion);
  WIDGET(LoopVerticalScrollView, m_serverView, RealmTabCell);
  WIDGET(LoopVerticalScrollView, m_detailedView, RealmCell);
};
PANEL(GatewayPanel);

// ---- mail

struct LetterCellManifest {
  WIDGET(Text, title);
  WIDGET(Text, time);
  WIDGET(Rect, redPoint);
  WIDGET(Rect, select);
};
CELL(LetterCell);
struct LettersPanelManifest {
  WIDGET(LoopVerticalScrollView, mailList, LetterCell);
  WIDGET(Text, mailName);
  WIDGET(Text, content);
  WIDGET(Text, senderText);
  WIDGET(Rect, itemList);
  WIDGET(TriggerListener, deleteBtn);
  WIDGET(TriggerListener, oneKeyBtn);
  WIDGET(TriggerListener, getBtn);
};
PANEL(LettersPanel);

// ---- buying an item

struct StallPanelManifest {
  WIDGET(SImage, photo);
  WIDGET(SImage, frame);
  WIDGET(Text, itemName);
  WIDGET(Text, itemDesc);
  WIDGET(Text, price);
  WIDGET(TriggerListener, minusBtn);
  WIDGET(TriggerListener, plusBtn);
  WIDGET(InputField, buyCount);
  WIDGET(TriggerListener, cancelBtn);
  WIDGET(TriggerListener, buyBtn);
};
PANEL(StallPanel);

// ---- results of a fight

struct SpoilsPanelManifest {
  WIDGET(Text, timeText);
  WIDGET(Text, expText);
  WIDGET(Text, goldText);
  WIDGET(Rect, rewardList);
  WIDGET(TriggerListener, exitBtn);
};
PANEL(SpoilsPanel);

// ---- chat channels

struct HearingPanelManifest {
  WIDGET(Toggle, m_WorldToggle);
  WIDGET(Toggle, m_GuildToggle);
  WIDGET(Toggle, m_TeamToggle);
  WIDGET(Toggle, m_MakeTeamToggle);
  WIDGET(Toggle, m_SystemToggle);
  WIDGET(TriggerListener, m_reset);
  WIDGET(TriggerListener, m_esc);
};
PANEL(HearingPanel);

// ---- news of the day

struct NewsPanelManifest {
  WIDGET(Text, AnnouncementTitle);
  WIDGET(Text, AnnouncementText);
  WIDGET(LoopVerticalScrollView, headline, RealmTabCell);
  WIDGET(TriggerListener, CloseBtn);
};
PANEL(NewsPanel);

// ---- a list beside a figure

struct StablePanelManifest {
  WIDGET(LoopVerticalScrollView, mounts, TemperCell);
  WIDGET(Rect, modelView);
  WIDGET(Text, mountName);
  WIDGET(Text, speed);
  WIDGET(TriggerListener, rideBtn);
  WIDGET(TriggerListener, feedBtn);
};
PANEL(StablePanel);
